/*
 * Supplies the package case of the free-maker check: the inherited code looks for a paid invoiced
 * act that an added, paid package includes, and words the question with these phrases.
 */
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapOverInvoicingFreeMakerValidator } from "./NgapOverInvoicingFreeMakerValidator.js";

/** An added package includes an invoiced act. */
export class NgapOverInvoicingPackageIncludedValidator extends NgapOverInvoicingFreeMakerValidator {
  protected readonly subject = "d'actes inclus";
  protected readonly cause = "puisqu'il est inclus dans";

  protected getFreeMakers(act: NgapCareSessionItem): NgapCareSessionItem[] {
    return act.getPackageIncludedFreeMakerCareSessionItems();
  }
}
