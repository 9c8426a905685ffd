/*
 * Turns the care type of a prescription into up to four answers, and applies it once they are
 * validated. prescription.amoSupportedCareType is the shared state: answersOf derives the answers
 * from it, and followAnswer writes it back when an answer changes. On opening, the reader's risk
 * is preset first, the answers are read next, and changes are followed only from then on.
 * Validation checks the care type and the risk before applyCareType carries the choice to the acts
 * and the support.
 */
import { AmoSupportedCareType, AmoSupportedCareTypeHelper } from "../../../codes/amo/AmoSupportedCareType.js";
import { EditingAldQuestionResponse } from "../../../codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "../../../codes/amo/EditingDiseaseSpecificity.js";
import type { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { fsvDateToDate } from "../../../records/groups/formats/fsvFields.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { runSteps } from "../../../services/popups/inputsValidation.js";
import { AmoSupportedCareTypeValidator } from "../../validation/coverage/AmoSupportedCareTypeValidator.js";
import { isOutsideSesamVitale } from "../../validation/isOutsideSesamVitale.js";
import type { PrescriptionInputsValidator } from "../../validation/prescription/PrescriptionInputsValidator.js";
import { PrescriptionStepEditModel } from "../models/PrescriptionStepEditModel.js";
import { followAnswer } from "./followAnswer.js";
import * as visibility from "./visibility.js";

const { None, AllAld, AnyAld, Particular, Prevention, Other, FreeCare, Maternity, WorkAccident } = AmoSupportedCareType;

/** How the mandatory insurer covers the care, as up to four answers. Screens set them in the order of `properties`. */
export class EditAmoSupportedCareTypeJPCModel extends WithOperations(PrescriptionStepEditModel, visibility) {
  static readonly properties = {
    editingMaternityResponse: "editingMaternityResponse",
    editingAldResponse: "editingAldResponse",
    editingRiskType: "editingRiskType",
    editingDiseaseSpecificity: "editingDiseaseSpecificity",
  } as const;

  /**
   * Null stands for a question that is open or doesn't arise, as distinct from an answer of "no".
   */
  editingMaternityResponse: boolean | null = null;
  editingAldResponse: EditingAldQuestionResponse | null = null;
  editingRiskType: EditingRiskType | null = null;
  editingDiseaseSpecificity: EditingDiseaseSpecificity | null = null;

  /**
   * These flags have no value until _updateVisibility runs, which happens on opening and again
   * after answers are followed.
   */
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
    // The order matters: the preset must be on the prescription before the answers are read, and
    // binding earlier would treat the first reading as changes made by the user.
    presetFromReader(context, prescription);
    this.readAnswers();
    this.bind("change", ({ field }) => followAnswer(this, field));
  }

  /** What the patient's rights suggest; never kept, since the coverage may be changed meanwhile. */
  get defaultAmoSupportedCareType(): AmoSupportedCareType | null {
    // Free care on the support goes before anything the complementary suggests; a complementary
    // whose rights are not open suggests nothing.
    if (this.prescription.isSmgSupport()) return FreeCare;
    return this.prescription.isAmcRightsOpened() ? this.prescription.getComplementaryCareType() : null;
  }

  /** A page's binding writes back what it has read. */
  set defaultAmoSupportedCareType(_ignored: AmoSupportedCareType | null) {}

  /** Takes the answers from the prescription without following them, which would empty the dates that are entered. */
  readAnswers(): void {
    // May correct the care type on the prescription itself, so it has to run before answersOf
    // reads it.
    presetCareType(this.prescription);
    // The ALD answer held so far is passed in because, without acts, the prescription can't tell
    // it.
    Object.assign(this, answersOf(this.prescription, this.editingAldResponse));
    this._updateVisibility();
  }

  /** For a screen on show: it hears of the answers that have changed, and they are followed. */
  updateBoundPropertyValues(this: EditAmoSupportedCareTypeJPCModel): void {
    // Taken as a whole before the loop: each followed answer changes the prescription, and reading
    // them one by one would mix old and new state.
    const answers = answersOf(this.prescription, this.editingAldResponse);
    const names = Object.values(EditAmoSupportedCareTypeJPCModel.properties);
    // With no answer given yet there is nothing to follow, so all are assigned at once and the
    // dates already entered survive.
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
        // Applied once per choice: applyCareType notes the type it has applied, and followAnswer
        // clears that note on each change. Validating again unchanged leaves alone the marks that
        // the user has since set on the acts.
        if (result.success && !prescription.isCareTypeApplied()) applyCareType(prescription);
        callback(result);
      },
    );
  }
}

/**
 * Null and None both mean that nothing is chosen.
 */
const isChosen = (careType: AmoSupportedCareType | null) => careType != null && careType !== None;

/**
 * Risks that acts marked for the ALD must not turn into a disease.
 */
const isOtherRisk = isOneOf(Maternity, WorkAccident, FreeCare);

function presetFromReader({ tlaBeneficiaryCache: reading }: InvoiceStepContext, prescription: Prescription): void {
  // A disease on the portable reader presets nothing: the user may still choose a CMU-C.
  const risk = reading?.extractContextRiskType();
  // Without a reading the risk is undefined, and neither this case nor the next applies.
  if (risk === RiskType.WorkAccident) prescription.amoSupportedCareType = WorkAccident;
  if (risk === RiskType.Maternity) {
    prescription.amoSupportedCareType = Maternity;
    // The field starts with year, month and day: "202010010000" gives 1 October 2020, whereas
    // zeros or an empty text give null.
    prescription.MaternityDate = fsvDateToDate(reading?.Value?.group.G110?.P05, true);
  }
}

function presetCareType(prescription: Prescription): void {
  const careType = prescription.amoSupportedCareType;
  // Free care fills a gap only; a care type already chosen stays.
  if (prescription.isOnlySmgApplicable() && !isChosen(careType)) prescription.amoSupportedCareType = FreeCare;
  // An exemption comes first, even where every act happens to relate to the ALD.
  else if (careType === Particular || careType === Prevention) prescription.allAllowanceAldRelated = false;
  else if (prescription.allAllowanceAldRelated && !isOtherRisk(careType)) prescription.amoSupportedCareType = AllAld;
}

function answersOf(prescription: Prescription, formerAld: EditingAldQuestionResponse | null) {
  // Kept apart from ofRisk below: the particularity and the ALD answer follow what is really
  // chosen, while a loaded disease only fills in the risk.
  const careType = prescription.amoSupportedCareType;
  // A loaded disease may leave only the ALD open.
  const ofRisk = !isChosen(careType) && prescription.RiskType === RiskType.Disease ? Other : careType;
  // Null if the question isn't shown or no risk is known, otherwise a plain yes or no.
  const maternity = prescription.isMaternityQuestionDisplayable() && isChosen(ofRisk) ? ofRisk === Maternity : null;
  // Comes after the maternity answer, on which the display of this question depends.
  const ald = prescription.isAldQuestionDisplayable(maternity) ? aldAnswerOf(prescription, formerAld) : null;
  // AllAld is shown in one place only: by the ALD answer if that question is shown, otherwise by
  // the particularity.
  const isCarriedByAldAnswer = ald !== null && careType === AllAld;
  return {
    editingMaternityResponse: maternity,
    editingAldResponse: ald,
    editingRiskType: AmoSupportedCareTypeHelper.toEditingRiskType(ofRisk, prescription.isPrivacyAccident),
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
  // The order of the cases counts. The care type decides first, then an available ALD, and the
  // acts are looked at last.
  if (!isChosen(careType)) return null;
  if (careType === AllAld) return AllAldCare;
  if (careType === AnyAld || prescription.isAldAvailable()) return AnyAldCare;
  const cares = prescription.getNotDeletedTreatmentCares();
  // No act can confirm or deny the ALD, so the answer held so far stands.
  if (cares.length === 0) return former;
  // One marked act among several is enough for AnyAldCare; NoAldCare needs all of them unmarked.
  return cares.some((care) => care.AldRelated) ? AnyAldCare : NoAldCare;
}

function applyCareType(prescription: Prescription): void {
  const { amoSupportedCareType: careType, AmoSupport: support } = prescription;
  const isDisease = AmoSupportedCareTypeHelper.isMaladie(careType);
  // Free care left over from an earlier choice would contradict the new one: an amount of 50 goes
  // back to 0 for any other care type.
  if (support && careType !== FreeCare) Object.assign(support, { SmgSupport: false, SmgAmount: 0 });
  if (careType === AllAld) {
    // Acts that have been deleted keep their mark as it is.
    for (const care of prescription.getNotDeletedTreatmentCares()) setPropertyValue(care, "AldRelated", true);
  } else if (!isDisease) prescription.setPrescriptionAld(false, true);
  // A change of mind leaves no answer to a question that doesn't arise.
  if (!isDisease || !prescription.mustAldQuestionBeAsked()) prescription.PrescriptionAldAsked = false;
  // Noted last, once the acts and the support agree with the care type.
  prescription.appliedCareType = careType;
}
