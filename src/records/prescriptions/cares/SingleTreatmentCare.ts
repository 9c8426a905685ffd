/*
 * Adapts an act to a single appointment, where travel allowances are flags on the act itself.
 * `setNgap` clears those flags when the chosen act forbids travel, and
 * `getInputInconsistencyMsgBoxInfo` refuses them if they are set again later. Both read the rule
 * that applies at the date they are given, so the caller must pass the same date to both for them
 * to agree.
 */
import { datePart, emptyDate } from "../../../foundation/dates/arithmetic.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { Ngap } from "../../acts/ngap/Ngap.js";
import { ManyTreatmentCare } from "./ManyTreatmentCare.js";
import { nameAct, otherIfdCodeMessage, otherIfdCodeTitle } from "./ngapInconsistencies.js";

/** An act that is entered for one appointment, with its own travel allowances. */
export class SingleTreatmentCare extends ManyTreatmentCare {
  /**
   * These initial values are assigned after the parent's constructor has run and so replace what
   * it set: `Counting`, for instance, starts at 0 here and at 1 in the parent class.
   */
  override executingHpId: string | null = "";
  /** The appointment's day; `Hour` gives its time. */
  rdvDate: Date = emptyDate();
  override CareDuration = 1;
  override ngap: Ngap | null = null;
  override Counting: number | null = 0;
  override AllowanceForcing: boolean | null = false;
  override CoefficientForcing: boolean | null = false;
  override AgreementRequired: boolean | null = null;
  override ExcessAmount: number | null = 0;
  override withoutCompensation = false;
  override addIk = false;
  override addIfd = false;
  override IfdCodeForcing: boolean | null = false;
  override ExtraVisitCount: number | null = 0;
  override AldQuestionAsked: boolean | null = false;

  override setNgap(ngap: Ngap | null | undefined, applicationDate: Date): boolean {
    const changed = super.setNgap(ngap, applicationDate);
    if (ngap?.getProperRule(applicationDate).isTravelAllowanceForbidden()) {
      // Must come before the two flags are cleared, since it records whether an allowance was set
      // at that moment.
      this.withoutCompensation = this.addIfd || this.addIk;
      this.addIfd = false;
      this.addIk = false;
      this.ExtraVisitCount = 0;
    }
    // Reports the parent's answer alone; clearing the allowances doesn't turn it into true.
    return changed;
  }

  override getInputInconsistencyMsgBoxInfo(context: TreatmentEditingContext, date: Date): MessageBoxInfo | null {
    const { ngap } = this;
    const box = super.getInputInconsistencyMsgBoxInfo(context, date);
    // The parent's finding comes first, and without an act there is no rule to compare with.
    if (box || !ngap) return box;
    if ((this.addIfd || this.addIk) && ngap.getProperRule(date).isTravelAllowanceForbidden()) {
      return new MessageBoxInfo(
        `Les indemnités de déplacement ne sont pas autorisées pour ${nameAct(ngap)}.`,
        "Indemnités de déplacement non autorisés pour l'acte NGAP",
      );
    }
    const ifdCode = ngap.getDefaultIfdCode(date);
    // The code matters just when the flat allowance is asked for, so a differing `IfdCode` is
    // ignored while `addIfd` is false.
    if (!this.addIfd || this.IfdCode === ifdCode) return null;
    return new MessageBoxInfo(otherIfdCodeMessage(this, ngap, ifdCode), otherIfdCodeTitle);
  }

  buildRdvDateTime(): Date {
    const dateTime = datePart(this.rdvDate);
    // The hour lends its time of day and not its date: 6 March with an `Hour` of 8h30 gives 6
    // March at 8h30.
    if (this.Hour) dateTime.setHours(this.Hour.getHours(), this.Hour.getMinutes(), this.Hour.getSeconds());
    return dateTime;
  }

  getRdvDescription(date: Date): string {
    // Without an NGAP act, the description falls back to the quotation.
    if (!this.ngap) return this.toCotationName(date);
    return `${this.ngap.getNgapName()} : ${this.ngap.getProperRule(date).Designation}`;
  }
}
