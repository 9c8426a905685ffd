/*
 * Checks how the answers to the locality popup settle the selector's promise: a chosen row
 * resolves it, cancelling rejects it without a reason. `ask` replaces the popup manager with one
 * that only records the popup, so the tests play the user by calling the popup's own `_onSelected`
 * and `onCanceled`.
 */
import { expect, it, vi } from "vitest";
import { eLocalitySelectionContext } from "../../codes/cards/eLocalitySelectionContext.js";
import { single } from "../../foundation/lists/elements.js";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { Locality } from "../../records/places/Locality.js";
import { globals } from "../../shared.js";
import type { PopupSelectPageContext } from "./PopupSelectPageContext.js";
import { WebFromVitaleDataLocalitySelector } from "./WebFromVitaleDataLocalitySelector.js";

function ask() {
  const openPopup = vi.fn<(popup: PopupSelectPageContext) => void>();
  vi.stubGlobal("ThePopupManager", { openPopup });
  const locality = new Locality();
  const choice = new WebFromVitaleDataLocalitySelector().select(
    "Marie Dupont",
    [locality],
    eLocalitySelectionContext.ManyLocalities,
  );
  const [popup] = single(openPopup.mock.calls);
  return { choice, popup, locality };
}

it("gives the selected locality, once there is one", async () => {
  const { choice, popup, locality } = ask();
  expect(popup.title).toBe("Sélection de la localité pour Marie Dupont");
  // No row is chosen yet, so `close` gets false, and this click must leave the promise pending.
  popup._onSelected(closeNothing);
  popup.model = locality;
  popup._onSelected(closeNothing);
  expect(await choice).toBe(locality);
});

it("takes cancelling for a refusal", async () => {
  const { choice, popup } = ask();
  if (typeof popup.onCanceled === "function") popup.onCanceled(closeNothing);
  await expect(choice).rejects.toBeUndefined();
});

it("isn't covered by the wait popup of the patient's filling, which comes back once", async () => {
  const { TheWaitPopupManager } = globals;
  TheWaitPopupManager.openPopup("Renseignement de la localité...");
  const { choice, popup } = ask();
  const cancel = () => typeof popup.onCanceled === "function" && popup.onCanceled(closeNothing);
  expect(TheWaitPopupManager.isOpen()).toBe(false);
  cancel();
  await expect(choice).rejects.toBeUndefined();
  expect(TheWaitPopupManager.isOpen()).toBe(true);
  TheWaitPopupManager.closePopup();
  // Cancelling again comes after the wait popup was put back and then closed; it must not bring it
  // back a second time.
  cancel();
  expect(TheWaitPopupManager.isOpen()).toBe(false);
});
