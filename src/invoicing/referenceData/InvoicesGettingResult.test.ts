/*
 * Checks that the server's message and the caller's text are shown together, and that the callback
 * runs exactly once, with or without a dialog.
 */
import { expect, it, vi } from "vitest";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { InvoicesGettingResult } from "./InvoicesGettingResult.js";

it("shows the server's message with the caller's text, and calls back once it is closed", () => {
  const { host, alerts } = newPractice();
  const callback = vi.fn();
  const result = buildWithProperties({ Message: "Aucun acte.", Title: "Rien" }, InvoicesGettingResult);
  result.showExistingMessage("La facturation est interrompue.", callback);
  // The caller's text is added to the result itself, after an empty line.
  expect(result.Message).toBe("Aucun acte.\n\nLa facturation est interrompue.");
  expect(alerts()).toMatchObject([
    { title: "Rien", message: "<p>Aucun acte.<br /><br />La facturation est interrompue.</p>" },
  ]);
  expect(callback).not.toHaveBeenCalled();
  host.press("Ok");
  // One call without arguments: the dialog's answer isn't passed on.
  expect(callback.mock.calls).toEqual([[]]);
});

it("calls back at once where the server says nothing", () => {
  const { alerts } = newPractice();
  const callback = vi.fn();
  new InvoicesGettingResult().showExistingMessage("La facturation est interrompue.", callback);
  // The caller's text alone opens no dialog.
  expect([alerts(), callback.mock.calls]).toEqual([[], [[]]]);
});
