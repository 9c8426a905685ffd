/*
 * Reports an MCI added to a passage whose MAU is already invoiced. The two predicates pick the
 * increases on each side, and the inherited search yields the invoiced MAU only if the passage
 * also has an added MCI.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapOverInvoicingExclusiveIncreasesValidator } from "./NgapOverInvoicingExclusiveIncreasesValidator.js";
import type { OverInvoicingWording } from "./overInvoicingQuestion.js";
import { isMau, mauDescription } from "./passageActs.js";

/** An MCI is added to an invoiced MAU. */
export class NgapOverInvoicingMciValidator extends NgapOverInvoicingExclusiveIncreasesValidator {
  protected isInvoicedIncrease(act: NgapCareSessionItem): boolean {
    return isMau(act);
  }

  protected isAddedIncrease({ allowanceCode }: NgapCareSessionItem): boolean {
    return allowanceCode === AllowanceCode.MCI;
  }

  /**
   * Needs neither the act nor the session, since each side can only be one kind of increase.
   */
  protected getWording(): OverInvoicingWording {
    return {
      subject: "de MCI",
      invoiced: { description: mauDescription, isIncrease: true },
      added: { descriptions: ["MCI (Majoration de Coordination Infirmière)"], isIncrease: true },
      reason: this.explainExclusion("MAU", "MCI"),
      target: "les MCI",
      mayBeFree: true,
    };
  }
}
