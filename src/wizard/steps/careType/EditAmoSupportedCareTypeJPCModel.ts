import { AmoSupportedCareType, AmoSupportedCareTypeHelper } from "../../../codes/amo/AmoSupportedCareType.js";
import { EditingAldQuestionResponse } from "../../../codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "../../../codes/amo/EditingDiseaseSpecificity.js";
import type { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { fsvDateToDate } from "../../../records/groups/formats/fsvFields.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { AmoSupportedCareTypeValidator } from "../../validation/coverage/AmoSupportedCareTypeValidator.js";
import { isOutsideSesamVitale } from "../../validation/isOutsideSesamVitale.js";
import type { PrescriptionInputsValidator } from "../../validation/prescription/PrescriptionInputsValidator.js";
import type { ValidateCallback } from "../../validation/results.js";
import { runSteps } from "../../validation/results.js";
import { PrescriptionStepEditModel } from "../models/PrescriptionStepEditModel.js";
import { followAnswer } from "./followAnswer.js";
import * as visibility from "./visibility.js";

const { None, AllAld, AnyAld, FreeCare, Maternity, WorkAccident } = AmoSupportedCareType;

/** How the mandatory insurer covers the care, as up to four answers. Screens set them in the order of `properties`. */
export class EditAmoSupportedCareTypeJPCModel extends WithOperations(PrescriptionStepEditModel, visibility) {
  static readonly properties = {
    editingMaternityResponse: "editingMaternityResponse",
    editingAldResponse: "editingAldResponse",
    editingRiskType: "editingRiskType",
    editingDiseaseSpecificity: "editingDiseaseSpecificity",
  } as const;

  editingMaternityResponse: boolean | null = null;
  editingAldResponse: EditingAldQuestionResponse | null = null;
  editingRiskType: EditingRiskType | null = null;
  editingDiseaseSpecificity: EditingDiseaseSpecificity | null = null;

  boundMaternityQuestionVisible?: boolean;
  boundAldQuestionVisible?: boolean;
  boundRiskChoicesVisible?: boolean;
  boundWorkAccidentChoiceVisible?: boolean;
  boundMaternityChoiceVisible?: boolean;
  boundSmgChoiceVisible?: boolean;
  boundAldChoiceVisible?: boolean;
  boundDiseaseSpecificityVisible?: boolean;
  boundAvpSpecificityVisible?: boolean;
  boundMaternitySpecificityVisible?: boolean;
  boundAldSpecificityVisible?: boolean;
  boundAldMessageVisible?: boolean;
  boundAldMessageText?: string;

  constructor(context: InvoiceStepContext, prescription: Prescription) {
    super(context, prescription);
    presetCareType(context, prescription);
    this.updateBoundPropertyValues();
    this.bind("change", ({ field }) => followAnswer(this, field));
  }

  /** What the patient's rights suggest; never kept, since the coverage may be changed meanwhile. */
  get defaultAmoSupportedCareType(): AmoSupportedCareType | null {
    if (this.prescription.isSmgSupport()) return FreeCare;
    return this.prescription.isAmcRightsOpened() ? this.prescription.getComplementaryCareType() : null;
  }

  /** A page's binding writes back what it has read. */
  set defaultAmoSupportedCareType(_ignored: AmoSupportedCareType | null) {}

  /** Reads the answers from the prescription. */
  updateBoundPropertyValues(this: EditAmoSupportedCareTypeJPCModel): void {
    const answers = answersOf(this.prescription, this.editingAldResponse);
    const names = Object.values(EditAmoSupportedCareTypeJPCModel.properties);
    // Following the answers of a new model would empty the dates that are already entered.
    if (names.every((name) => this[name] == null)) Object.assign(this, answers);
    else for (const name of names) this.set(name, answers[name]);
    this._updateVisibility();
  }

  override _validatePrescriptionStepInputs(validator: PrescriptionInputsValidator, callback: ValidateCallback): void {
    const { prescription } = this;
    runSteps(
      [
        (report) => new AmoSupportedCareTypeValidator(this.context, false).validate(prescription, report),
        (report) => validator.validateRisk(prescription, report, isOutsideSesamVitale(prescription)),
      ],
      (result) => {
        if (result.success) applyCareType(prescription);
        callback(result);
      },
    );
  }
}

const isChosen = (careType: AmoSupportedCareType | null) => careType != null && careType !== None;

function presetCareType({ tlaBeneficiaryCache: reading }: InvoiceStepContext, prescription: Prescription): void {
  // A disease on the portable reader presets nothing: the user may still choose a CMU-C.
  const risk = reading?.extractContextRiskType();
  if (risk === RiskType.WorkAccident) prescription.amoSupportedCareType = WorkAccident;
  if (risk === RiskType.Maternity) {
    prescription.amoSupportedCareType = Maternity;
    prescription.MaternityDate = fsvDateToDate(reading?.Value?.group.G110?.P05, true);
  }
  if (prescription.isOnlySmgApplicable() && !isChosen(prescription.amoSupportedCareType)) {
    prescription.amoSupportedCareType = FreeCare;
  } else if (prescription.allAllowanceAldRelated) prescription.amoSupportedCareType = AllAld;
}

function answersOf(prescription: Prescription, formerAld: EditingAldQuestionResponse | null) {
  const careType = prescription.amoSupportedCareType;
  const maternity = prescription.isMaternityQuestionDisplayable() && isChosen(careType) ? careType === Maternity : null;
  const ald = prescription.isAldQuestionDisplayable(maternity) ? aldAnswerOf(prescription, formerAld) : null;
  const isCarriedByAldAnswer = ald !== null && careType === AllAld;
  return {
    editingMaternityResponse: maternity,
    editingAldResponse: ald,
    editingRiskType: AmoSupportedCareTypeHelper.toEditingRiskType(careType, prescription.isPrivacyAccident),
    editingDiseaseSpecificity: isCarriedByAldAnswer
      ? EditingDiseaseSpecificity.Other
      : AmoSupportedCareTypeHelper.toEditingDiseaseSpecificity(careType),
  };
}

function aldAnswerOf(
  prescription: Prescription,
  former: EditingAldQuestionResponse | null,
): EditingAldQuestionResponse | null {
  const { AllAldCare, AnyAldCare, NoAldCare } = EditingAldQuestionResponse;
  const careType = prescription.amoSupportedCareType;
  if (!isChosen(careType)) return null;
  if (careType === AllAld) return AllAldCare;
  if (careType === AnyAld) return AnyAldCare;
  const cares = prescription.getNotDeletedTreatmentCares();
  if (cares.length === 0) return former;
  return cares.some((care) => care.AldRelated) ? AnyAldCare : NoAldCare;
}

function applyCareType(prescription: Prescription): void {
  const { amoSupportedCareType: careType, AmoSupport: support } = prescription;
  if (support && careType !== FreeCare) Object.assign(support, { SmgSupport: false, SmgAmount: 0 });
  if (prescription.Treatments.length === 0) return;
  if (careType === AllAld) {
    for (const care of prescription.getNotDeletedTreatmentCares()) setPropertyValue(care, "AldRelated", true);
  } else if (!AmoSupportedCareTypeHelper.isMaladie(careType)) prescription.setPrescriptionAld(false, true);
}
