/*
 * Reports a middle-of-night increase added to a passage where a night or holiday increase is
 * already invoiced. The inherited search applies one predicate to the invoiced acts and the other
 * to the added ones, and the invoiced act it finds then supplies the wording.
 */
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapOverInvoicingExclusiveIncreasesValidator } from "./NgapOverInvoicingExclusiveIncreasesValidator.js";
import type { OverInvoicingWording } from "./overInvoicingQuestion.js";
import { describeFixedIncrease } from "./passageActs.js";

/** A middle-of-night increase is added to an invoiced night or holiday increase. */
export class NgapOverInvoicingMmnValidator extends NgapOverInvoicingExclusiveIncreasesValidator {
  protected isInvoicedIncrease({ invoiceItem: { IncreaseCode } }: NgapCareSessionItem): boolean {
    return IncreaseCode === FixedIncreaseCode.PublicHoliday || IncreaseCode === FixedIncreaseCode.Night;
  }

  /**
   * Recognised by the act's allowance, while the invoiced increase is a code on the act's line.
   */
  protected isAddedIncrease({ allowance }: NgapCareSessionItem): boolean {
    return allowance.isMiddleNightIncrease();
  }

  /**
   * Read from the act found, because the invoiced increase may be either of two.
   */
  protected getWording({ invoiceItem }: NgapCareSessionItem): OverInvoicingWording {
    const description = describeFixedIncrease(invoiceItem.IncreaseCode);
    return {
      subject: "de MM (Majorations de Milieu de nuit)",
      invoiced: { description, isIncrease: true },
      added: { descriptions: ["MM (Majoration de Milieu de Nuit)"], isIncrease: true },
      reason: this.explainExclusion(description, "MM"),
      target: "les MM",
      mayBeFree: true,
    };
  }
}
