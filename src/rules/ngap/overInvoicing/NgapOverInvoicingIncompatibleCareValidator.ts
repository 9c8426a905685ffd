/*
 * Supplies the incompatibility case of the free-maker check: the inherited code looks for a paid
 * invoiced act among whose incompatible acts is an added, paid one, and words the question with
 * these two phrases.
 */
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapOverInvoicingFreeMakerValidator } from "./NgapOverInvoicingFreeMakerValidator.js";

/** An invoiced act is incompatible with an added one. */
export class NgapOverInvoicingIncompatibleCareValidator extends NgapOverInvoicingFreeMakerValidator {
  protected readonly subject = "d'actes incompatibles";
  protected readonly cause = "à cause de son incompatibilité avec";

  protected getFreeMakers(act: NgapCareSessionItem): NgapCareSessionItem[] {
    return act.getIncompatibleCareFreeMakerCareSessionItems();
  }
}
