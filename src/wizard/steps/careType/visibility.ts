/*
 * Works out, from the prescription and the answers given so far, which questions, choices and
 * details of the care type step are shown, and writes each result to a bound property of the model
 * with `set`. The functions take the model as `this`, so they must be called on it or bound to it.
 * They don't watch for changes: a flag or text holds what the last call found, so they must run
 * again after an answer or an act changes.
 */
import {
  EditingAldQuestionResponse,
  EditingAldQuestionResponseHelper,
} from "../../../codes/amo/EditingAldQuestionResponse.js";
import { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { EditAmoSupportedCareTypeJPCModel } from "./EditAmoSupportedCareTypeJPCModel.js";
import { isDiseaseRisk } from "./followAnswer.js";

type Model = EditAmoSupportedCareTypeJPCModel;

/** Each question only appears once those before it are answered. */
export function _updateVisibility(this: Model): void {
  const { prescription, editingMaternityResponse: maternity, editingRiskType: risk } = this;
  const asksMaternity = prescription.isMaternityQuestionDisplayable();
  const asksAld = prescription.isAldQuestionDisplayable(maternity);
  // An answer kept from a time when the question was asked counts as none once the question has
  // gone, so it can't hide choices.
  const ald = asksAld ? this.editingAldResponse : null;
  // Care for the long-term illness is care for a disease.
  const offersOtherRisks = !EditingAldQuestionResponseHelper.isSomeAldCare(ald);
  // Only an explicit `false` opens the risks after the maternity question: a missing answer hides
  // them just as a yes does. With no maternity question and an ALD question still at null, the
  // result is false.
  const offersRisks = (!asksMaternity || maternity === false) && (!asksAld || ald != null);
  const offersSpecificities = offersRisks && ald !== EditingAldQuestionResponse.AllAldCare && isDiseaseRisk(risk);

  this.set("boundMaternityQuestionVisible", asksMaternity);
  this.set("boundAldQuestionVisible", asksAld);
  this.set("boundWorkAccidentChoiceVisible", offersOtherRisks);
  this.set("boundMaternityChoiceVisible", offersOtherRisks && !asksMaternity);
  this.set("boundSmgChoiceVisible", offersOtherRisks);
  this.set("boundRiskChoicesVisible", offersRisks);
  this.set("boundAldChoiceVisible", !prescription.mustAldQuestionBeAsked());
  this.set("boundDiseaseSpecificityVisible", offersSpecificities);
  this.set("boundAvpSpecificityVisible", risk === EditingRiskType.PrivacyAccident);
  this.set("boundMaternitySpecificityVisible", risk === EditingRiskType.Maternity);
  this.set("boundAldSpecificityVisible", prescription.PrescriptionAld);
}

export function updateBoundAldMessageVisible(this: Model): void {
  this.set("boundAldMessageVisible", hasAldAct(this.prescription));
}

export function updateBoundAldMessageText(this: Model): void {
  const acts = this.prescription.areAllCaresAldRelated() ? "tous les actes" : "certains actes";
  const text = `ALD est actuellement coché sur ${acts} de cette prescription.`;
  // Without an ALD act the text is emptied, so "certains actes" can't remain from an earlier call.
  this.set("boundAldMessageText", hasAldAct(this.prescription) ? text : "");
}

/**
 * Deleted acts don't count, and with no acts left `some` gives false.
 */
const hasAldAct = (prescription: Prescription): boolean =>
  prescription.getNotDeletedTreatmentCares().some((care) => care.AldRelated);
