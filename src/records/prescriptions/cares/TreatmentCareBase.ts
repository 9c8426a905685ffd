import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import { TreatmentCare } from "./TreatmentCare.js";

/** A care act as the entry screens hold it. The server receives it as a plain one. */
export class TreatmentCareBase extends TreatmentCare {
  override LineNumber: number | null = 1;
  /** The visit is at home, but without travel allowances. */
  withoutCompensation?: boolean;
  addIk?: boolean;
  addIfd?: boolean;
  executingHpId?: string | null;

  isSelectedNgapConsistency(context: TreatmentEditingContext, date: Date): boolean {
    return !this.ngap || this.isInputConsistency(context, date);
  }

  isInputConsistency(context: TreatmentEditingContext, date: Date): boolean {
    return this.getInputInconsistencyMsgBoxInfo(context, date) === null;
  }

  getInputInconsistencyMsgBoxInfo(context: TreatmentEditingContext, date: Date): MessageBoxInfo | null {
    return this.validateNgapConsistency(context, date).invalidMsgBoxInfo;
  }

  isBdk(): boolean {
    return this.BDK != null;
  }

  /** The rule of the NGAP act decides where it says so; otherwise the allowance code does. */
  isAgreementRequirementPossible(isCodeSubjectToAgreement: boolean, date: Date): boolean {
    const rule = this.ngap?.getProperRule(date);
    return rule ? rule.isAgreementRequirementPossible(isCodeSubjectToAgreement) : isCodeSubjectToAgreement;
  }

  /** A physiotherapist's quotation comes with the NGAP act. */
  isQuantifiable(): boolean {
    return !eSpecialityCodeHelper.isKine() || this.isProvideFromExternal();
  }

  haveCoefficient(): boolean {
    return this.isQuantifiable();
  }

  /** Acts come without an NGAP act from elsewhere, such as the portable reader. */
  isProvideFromExternal(): boolean {
    return this.WithoutNgapTreatmentCareInfo != null;
  }
}
