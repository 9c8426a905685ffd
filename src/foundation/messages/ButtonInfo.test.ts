/*
 * Checks how a button takes its look from its answer, when a click delivers that answer, where its
 * errors go and how one button follows another. No popup opens: a mock `close` stands in for it,
 * and the test itself runs the function handed to it, as a popup would after closing.
 */
import { expect, test, vi } from "vitest";
import { ButtonInfo } from "./ButtonInfo.js";
import { DialogResult } from "./DialogResult.js";

const check = '<i class="qfx qfx-check"></i>';
const times = '<i class="qfx qfx-times"></i>';

// `forResult` uses one flag for importance and validation, so Yes gets true for both. Retry is
// neither a confirmation nor No or Cancel, so its icon stays empty.
test.each([
  [DialogResult.Yes, { imageHtml: check, isImportant: true, validate: true }],
  [DialogResult.Cancel, { imageHtml: times, isImportant: false, validate: false }],
  [DialogResult.Retry, { imageHtml: "", isImportant: false, validate: false }],
])("a button that answers %i looks accordingly", (result, expected) => {
  expect(ButtonInfo.forResult("…", result, null)).toMatchObject(expected);
});

// The result only supplies a default: Ok is important by itself, but an explicit false wins.
test.each([
  [{ dialogResult: DialogResult.Ok }, true],
  [{ dialogResult: DialogResult.No }, false],
  [{ dialogResult: DialogResult.Ok, isImportant: false }, false],
])("a described button %j is important: %s", (button, isImportant) => {
  expect(ButtonInfo.forTextButton({ buttonText: "…", ...button }, null).isImportant).toBe(isImportant);
});

test("an answer is given once the popup has closed, or at once where there is none", () => {
  const answer = vi.fn();
  const button = ButtonInfo.forResult("Oui", DialogResult.Yes, answer);
  const close = vi.fn();
  button.callback?.(close);
  expect(answer).not.toHaveBeenCalled();
  const [success, onClosed] = close.mock.calls[0] ?? [];
  expect(success).toBe(true);
  onClosed();
  expect(answer).toHaveBeenCalledExactlyOnceWith(DialogResult.Yes);
  button.callback?.();
  expect(answer).toHaveBeenCalledTimes(2);
});

test("what a click throws is shown, and thrown again where nothing can show it", () => {
  const error = new Error("panne");
  const button = new ButtonInfo("Imprimer", () => {
    throw error;
  });
  expect(() => button.callback?.()).toThrow(error);

  const showError = vi.fn();
  vi.stubGlobal("ThePopupHelper", { showError });
  button.callback?.();
  expect(showError).toHaveBeenCalledExactlyOnceWith(error, expect.any(Function));
});

test("a synchronised button follows the other's look and runs its current handler", () => {
  const next = new ButtonInfo("Suivant", () => {});
  const copy = new ButtonInfo("");
  copy.sync(next);
  expect(copy.text).toBe("Suivant");

  const onTextChanged = vi.fn();
  copy.bind("change", onTextChanged);
  next.set("text", "Terminer");
  next.set("enabled", false);
  expect(copy).toMatchObject({ text: "Terminer", enabled: false });
  expect(onTextChanged).toHaveBeenCalledWith({ field: "text" });
  // Replaced after `sync`, yet the copy runs it, because the copy reads `next.callback` at the
  // click instead of keeping the earlier handler.
  next.callback = vi.fn();
  copy.callback?.();
  expect(next.callback).toHaveBeenCalledOnce();
});
