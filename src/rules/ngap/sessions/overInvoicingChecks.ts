import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { eNgapOverInvoicingResponse } from "../overInvoicing/eNgapOverInvoicingResponse.js";
import { eNgapOverInvoicingType } from "../overInvoicing/eNgapOverInvoicingType.js";
import { NgapOverInvoicingIncompatibleCareValidator } from "../overInvoicing/NgapOverInvoicingIncompatibleCareValidator.js";
import { NgapOverInvoicingMauValidator } from "../overInvoicing/NgapOverInvoicingMauValidator.js";
import { NgapOverInvoicingMciValidator } from "../overInvoicing/NgapOverInvoicingMciValidator.js";
import { NgapOverInvoicingMmnValidator } from "../overInvoicing/NgapOverInvoicingMmnValidator.js";
import { NgapOverInvoicingNightValidator } from "../overInvoicing/NgapOverInvoicingNightValidator.js";
import { NgapOverInvoicingPackageIncludedValidator } from "../overInvoicing/NgapOverInvoicingPackageIncludedValidator.js";
import type { NgapOverInvoicingPreviousResponses } from "../overInvoicing/NgapOverInvoicingPreviousResponses.js";
import { NgapOverInvoicingResponse } from "../overInvoicing/NgapOverInvoicingResponse.js";
import type { NgapCareSession } from "./NgapCareSession.js";

/** Whole acts come first: the increases that leave with them need no question of their own. */
const validators = [
  [eNgapOverInvoicingType.PackageIncluded, NgapOverInvoicingPackageIncludedValidator],
  [eNgapOverInvoicingType.IncompatibleCare, NgapOverInvoicingIncompatibleCareValidator],
  [eNgapOverInvoicingType.FixedNightIncrease, NgapOverInvoicingNightValidator],
  [eNgapOverInvoicingType.MAU, NgapOverInvoicingMauValidator],
  [eNgapOverInvoicingType.MCI, NgapOverInvoicingMciValidator],
  [eNgapOverInvoicingType.MM, NgapOverInvoicingMmnValidator],
] as const;

/**
 * True when the added acts leave the stored ones right, or saved answers settle it. Otherwise a question is shown, and
 * its answer is saved and calls back: the caller then validates the session again, which applies it.
 */
export function validateOverInvoicings(
  this: NgapCareSession,
  previousResponses: NgapOverInvoicingPreviousResponses,
  callback: (success: boolean) => void,
): boolean {
  if (!this.isAnyAlreadyInvoicedItems()) return true;
  const onAnswer = (response: NgapOverInvoicingResponse) => {
    const goesOn = response.getResponse() !== eNgapOverInvoicingResponse.Stop;
    if (goesOn) previousResponses.saveResponse(response);
    callback(goesOn);
  };
  for (const [kind, Validator] of validators) {
    const unanswered = new NgapOverInvoicingResponse(kind, eNgapOverInvoicingResponse.None);
    const previous = previousResponses.getOrDefault(kind, unanswered);
    const { success, messageBoxInfo } = new Validator().validateOverInvoicing(this, previous, onAnswer);
    if (success) continue;
    if (messageBoxInfo) showAndCallback(messageBoxInfo);
    return false;
  }
  return true;
}
