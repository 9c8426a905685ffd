/*
 * Reports a night increase added to a passage where a holiday increase is already invoiced. Both
 * are codes on an act's line, so the inherited search compares that one field on invoiced and
 * added acts. For the same reason the correction takes the increase off the added acts and leaves
 * the acts themselves in the passage.
 */
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapOverInvoicingExclusiveIncreasesValidator } from "./NgapOverInvoicingExclusiveIncreasesValidator.js";
import type { OverInvoicingWording } from "./overInvoicingQuestion.js";
import { describeFixedIncrease } from "./passageActs.js";

const { Night, PublicHoliday } = FixedIncreaseCode;

/** A night increase is added to an invoiced holiday increase. */
export class NgapOverInvoicingNightValidator extends NgapOverInvoicingExclusiveIncreasesValidator {
  protected isInvoicedIncrease({ invoiceItem }: NgapCareSessionItem): boolean {
    return invoiceItem.IncreaseCode === PublicHoliday;
  }

  protected isAddedIncrease({ invoiceItem }: NgapCareSessionItem): boolean {
    return invoiceItem.IncreaseCode === Night;
  }

  /**
   * Each predicate accepts a single code, so both descriptions are fixed and no act is needed.
   */
  protected getWording(): OverInvoicingWording {
    const [holiday, night] = [describeFixedIncrease(PublicHoliday), describeFixedIncrease(Night)];
    return {
      subject: "de Majorations de Nuit",
      invoiced: { description: holiday, isIncrease: true },
      added: { descriptions: [night], isIncrease: true },
      reason: this.explainExclusion(holiday, night),
      target: "les majorations de Nuit",
      mayBeFree: false,
    };
  }

  /** The increase is part of its act's line, which stays. */
  protected override removeCare(session: NgapCareSession): void {
    // The acts are found by their night code, so they must be collected while it is still on their
    // lines.
    session.removeFixedIncrease(this.getCausingActs(session));
  }

  /** Without a line of its own it can't be free. */
  protected override makeCareFree(session: NgapCareSession): void {
    this.removeCare(session);
  }
}
