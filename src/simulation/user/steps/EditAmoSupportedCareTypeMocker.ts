/*
 * Answers the questions on how the care is covered: maternity, long-term illness, risk, dates and
 * disease specificity. The update enters them in the model and its prescription, then reports
 * success. If the wizard refuses the step, `stopped` looks at whether the scenario had foreseen it
 * for a work accident without a sheet, and may end the test there. Null options leave both the
 * model and the refusal alone.
 */
import type { EditingAldQuestionResponse } from "../../../codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "../../../codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { RiskType, RiskTypeHelper } from "../../../codes/amo/RiskType.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { emptyDate, isEmptyDate } from "../../../foundation/dates/arithmetic.js";
import type { VitaleCard } from "../../../records/vitale/insured/VitaleCard.js";
import type { EditAmoSupportedCareTypeJPCModel } from "../../../wizard/steps/careType/EditAmoSupportedCareTypeJPCModel.js";
import type { Assertions } from "../Assertions.js";
import { enter } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

/** How the scenario answers the questions on the work-accident sheet. */
interface WorkAccidentAnswers {
  workAccidentSheet?: boolean;
  continueWithoutWorkAccidentSheet?: boolean;
}

interface Options {
  maternityRelatedResponse?: boolean | null;
  aldRelatedResponse?: EditingAldQuestionResponse | null;
  riskType: RiskType;
  /** With a disease: null for no accident of private life, the empty date for one whose date isn't entered. */
  privacyAccidentDate?: Date | null;
  maternityDate?: Date | null;
  diseaseSpecificity?: EditingDiseaseSpecificity | null;
  /**
   * Called only when the step was refused with the work-accident risk, and given the patient's
   * card, which may be null. Null as the answer means that nothing is to be done.
   */
  workAccidentContext?: ((vitale: VitaleCard | null) => WorkAccidentAnswers | null) | null;
  assert?: Assertions | null;
  terminateTest?: (() => void) | null;
}

export class EditAmoSupportedCareTypeMocker extends StepMockerBaseG<EditAmoSupportedCareTypeJPCModel, Options | null> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditAmoSupportedCareType;
  }

  updateModel(model: EditAmoSupportedCareTypeJPCModel, report: UpdateCallback): void {
    if (this.options) answer(model, this.options);
    report(null);
  }

  override stopped(model: EditAmoSupportedCareTypeJPCModel): void {
    const { options } = this;
    // The risk is read from the model, not from the options, so it is the one in force when the
    // step was refused.
    if (!options || model.editingRiskType !== EditingRiskType.WorkAccident) return;
    const answers = options.workAccidentContext?.(model.prescription.getPatientVitale());
    // Either answer set to true means that the user would go on, so the test isn't ended. With
    // both false or left out, the refusal is the expected end.
    if (!answers || answers.workAccidentSheet || answers.continueWithoutWorkAccidentSheet) return;
    // Records a passed assertion, so that the expected refusal counts as a check before the test
    // is ended.
    options.assert?.ok(true, "Refus de continuer avec le risque AT en l'absence de feuillet AT.");
    options.terminateTest?.();
  }
}

/** In the screen's order, because a changed answer rewrites the answers and dates below it. */
function answer(model: EditAmoSupportedCareTypeJPCModel, options: Options): void {
  // A date left out becomes null here, which means no accident. The maternity date has no such
  // default and is entered as it is.
  const { riskType, privacyAccidentDate = null, maternityDate } = options;
  enter(model, {
    editingMaternityResponse: options.maternityRelatedResponse ?? null,
    editingAldResponse: options.aldRelatedResponse ?? null,
    editingRiskType: RiskTypeHelper.toEditingRiskType(riskType, privacyAccidentDate),
  });
  // Each date is entered only for its own risk, so a privacy accident date given with maternity
  // doesn't reach the prescription's date field.
  if (riskType === RiskType.Disease) enter(model.prescription, { PrivacyAccidentDate: asStored(privacyAccidentDate) });
  if (riskType === RiskType.Maternity) enter(model.prescription, { MaternityDate: maternityDate });
  enter(model, { editingDiseaseSpecificity: options.diseaseSpecificity ?? EditingDiseaseSpecificity.Other });
}

/** A prescription has it the other way round: the empty date is no accident, and null one without a date. */
function asStored(accidentDate: Date | null): Date | null {
  // Null becomes the empty date, the empty date becomes null, and a real date such as 5 March
  // stays the same.
  if (!accidentDate) return emptyDate();
  return isEmptyDate(accidentDate) ? null : accidentDate;
}
