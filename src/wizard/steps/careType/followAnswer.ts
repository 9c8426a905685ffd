/*
 * Keeps the answers of the care type screen and the prescription consistent when one answer
 * changes. Each handler sets later answers through the model, whose change events come back to
 * followAnswer, so one answer can run through a chain of handlers. After its handler, each call
 * derives the care type from all four answers, and the outermost call writes last, when they are
 * settled. Handlers also clear the dates and accident of a risk that no longer applies, and
 * propose third paying.
 */
import { AmoSupportedCareType, AmoSupportedCareTypeHelper } from "../../../codes/amo/AmoSupportedCareType.js";
import {
  EditingAldQuestionResponse,
  EditingAldQuestionResponseHelper,
} from "../../../codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "../../../codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { addMonths, emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../../shared.js";
import type { EditAmoSupportedCareTypeJPCModel } from "./EditAmoSupportedCareTypeJPCModel.js";

type Model = EditAmoSupportedCareTypeJPCModel;

const Risk = EditingRiskType;
const Specificity = EditingDiseaseSpecificity;
const { AllAldCare, AnyAldCare, NoAldCare } = EditingAldQuestionResponse;

/**
 * An accident of private life is handled as a disease: it keeps an ALD answer and takes the same
 * particularities.
 */
export const isDiseaseRisk = isOneOf(Risk.Disease, Risk.PrivacyAccident);

/**
 * These propose third paying on the mandatory part only.
 */
const isExempting = isOneOf(Specificity.AllAld, Specificity.AnyAld, Specificity.Particular, Specificity.Prevention);

/** The law grants these patients third paying on both parts. */
const isSolidarityScheme = isOneOf(Specificity.CmuC, Specificity.AmeB, Specificity.AmeC);

const handlers = new Map<string, (model: Model) => void>([
  ["editingMaternityResponse", followMaternity],
  ["editingAldResponse", followAld],
  ["editingRiskType", followRisk],
  ["editingDiseaseSpecificity", followSpecificity],
]);

/** Carries a changed answer over to the later answers, which are followed in turn, and to the prescription. */
export function followAnswer(model: Model, field: string): void {
  const follow = handlers.get(field);
  // Changes to other fields of the model pass here too and have nothing to carry over.
  if (!follow) return;
  // Runs before the care type is written, because followSpecificity compares with the former one.
  follow(model);
  model.prescription.amoSupportedCareType = careTypeOf(model);
  // Makes the next validation apply the care type again, even if it comes out the same as before.
  model.prescription.appliedCareType = undefined;
  model.prescription.isPrivacyAccident = model.editingRiskType === Risk.PrivacyAccident;
  // The particularity is the last of the answers, so no later question depends on it.
  if (follow !== followSpecificity) model._updateVisibility();
}

function careTypeOf(model: Model): AmoSupportedCareType | null {
  const { prescription, editingMaternityResponse: maternity, editingAldResponse: ald } = model;
  // Maternity goes first, then an ALD for all acts, and only then the risk. Both answers count
  // only while their question is shown, so one left over from a hidden question has no effect.
  // AllAldCare gives AllAld even with no risk chosen.
  if (maternity && prescription.isMaternityQuestionDisplayable()) return AmoSupportedCareType.Maternity;
  if (ald === AllAldCare && prescription.isAldQuestionDisplayable(maternity)) return AmoSupportedCareType.AllAld;
  return AmoSupportedCareTypeHelper.toAmoSupportedCareType(model.editingRiskType, model.editingDiseaseSpecificity, ald);
}

function followMaternity(model: Model): void {
  const { prescription, editingMaternityResponse: isMaternity } = model;
  // Null is a question reset, not a no: nothing is cleared.
  if (isMaternity == null) return;
  if (isMaternity) {
    model.set("editingRiskType", Risk.Maternity);
    // Cleared here as well because followRisk, which does the same, runs only if the risk really
    // changes.
    forgetPrivacyAccident(prescription);
    forgetWorkAccident(prescription);
    proposeAmoThirdPaying(prescription);
    if (globals.KelmConfig.isSketInvoicer()) presumePregnancyDate(prescription);
  } else {
    // Only a risk that the yes had set is taken back; another one stays.
    if (model.editingRiskType === Risk.Maternity) model.set("editingRiskType", Risk.None);
    forgetMaternity(prescription);
  }
  // The ALD question depends on this answer and is asked anew. followAld ignores the null, so this
  // clears nothing else.
  model.set("editingAldResponse", null);
}

/** The acts keep their marks, so that the user can change the answer again without losing them. */
function followAld(model: Model): void {
  const { prescription, editingAldResponse: answer } = model;
  if (answer == null) return;
  // Has to come before the particularity is set: the risk None empties it on the way through
  // followRisk.
  if (!isDiseaseRisk(model.editingRiskType)) model.set("editingRiskType", Risk.None);
  if (answer === AllAldCare) {
    // The second argument is false here and true in applyCareType, which takes the ALD away for
    // good at validation.
    prescription.setPrescriptionAld(true, false);
    model.set("editingDiseaseSpecificity", Specificity.AllAld);
  } else if (answer === AnyAldCare || answer === NoAldCare) {
    // Rights that suggest another risk give no particularity, and Other then stands in.
    model.set("editingDiseaseSpecificity", defaultSpecificity(model) ?? Specificity.Other);
    // After the particularity, which ends the ALD when it leaves "all acts".
    prescription.setPrescriptionAld(answer === AnyAldCare, false);
    // Set for a no only: the question has been put and the ALD denied.
    prescription.PrescriptionAldAsked = answer === NoAldCare;
  }
  forgetMaternity(prescription);
  forgetWorkAccident(prescription);
  // AllAldCare and AnyAldCare propose third paying, NoAldCare does not.
  if (EditingAldQuestionResponseHelper.isSomeAldCare(answer)) proposeAmoThirdPaying(prescription);
}

function followRisk(model: Model): void {
  const { prescription, editingRiskType: risk } = model;
  // For an accident of private life too: its date is then still to be entered.
  forgetPrivacyAccident(prescription);
  // The details of an accident or a maternity survive only while their own risk is chosen.
  if (risk !== Risk.WorkAccident) forgetWorkAccident(prescription);
  if (risk !== Risk.Maternity) forgetMaternity(prescription);
  // An emptied risk leaves the particularity untouched; any other risk decides it.
  if (risk != null) model.set("editingDiseaseSpecificity", specificityOf(risk, model));
}

function ofDisease(model: Model): EditingDiseaseSpecificity | null {
  const current = model.editingDiseaseSpecificity;
  // A particularity already chosen is kept, such as AllAld from the ALD answer. From None, a
  // patient with CMU-C rights gets CmuC; if the rights suggest no disease, the current value
  // remains.
  return current != null && current !== Specificity.None ? current : (defaultSpecificity(model) ?? current);
}

function ofFullyCoveredRisk({ prescription }: Model): EditingDiseaseSpecificity {
  // The proposal is made while the particularity is looked up, so specificityOf must be called
  // only when the risk is really followed.
  proposeAmoThirdPaying(prescription);
  return Specificity.None;
}

const specificityOf = chooseBy<EditingRiskType, EditingDiseaseSpecificity | null, [model: Model]>(
  "svEnums.EditingRiskType",
  {
    [Risk.None]: Specificity.None,
    [Risk.Disease]: ofDisease,
    [Risk.PrivacyAccident]: ofDisease,
    [Risk.Maternity]: ofFullyCoveredRisk,
    [Risk.WorkAccident]: ofFullyCoveredRisk,
    [Risk.FreeCare]: ofFullyCoveredRisk,
  },
);

/** Null where the patient's rights suggest another risk than a disease. */
const defaultSpecificity = (model: Model): EditingDiseaseSpecificity | null =>
  AmoSupportedCareTypeHelper.toEditingDiseaseSpecificity(
    model.defaultAmoSupportedCareType ?? AmoSupportedCareType.Other,
  );

function followSpecificity({ prescription, editingDiseaseSpecificity: specificity }: Model): void {
  if (isExempting(specificity) || isSolidarityScheme(specificity)) proposeAmoThirdPaying(prescription);
  if (isSolidarityScheme(specificity)) setPropertyValue(prescription, "AmcPayingThird", true);
  // What follows is for leaving "all acts" only. The prescription still holds the former care type
  // at this point, which is how the change is recognised.
  if (prescription.amoSupportedCareType !== AmoSupportedCareType.AllAld || specificity === Specificity.AllAld) return;
  // From AllAld to Particular, for example, the ALD ends and counts as asked. When the change
  // comes from followAld, that handler then sets both values again to match its answer.
  prescription.setPrescriptionAld(false, false);
  prescription.PrescriptionAldAsked = true;
}

/** The full maternity coverage begins with the sixth month of pregnancy. */
function presumePregnancyDate(prescription: Prescription): void {
  const begin = prescription.getVitaleCardAndADRiMaternityCoverage()?.CoverageBegin;
  // A date already entered is never replaced, and without a start of coverage there is nothing to
  // count from.
  if (!Dates.isNullOrEmpty(prescription.MaternityDate) || Dates.isNullOrEmpty(begin)) return;
  // Five full months lie before the sixth: a coverage that begins on 1 June gives 1 January.
  setPropertyValue(prescription, "MaternityDate", addMonths(begin, -5));
}

const proposeAmoThirdPaying = (prescription: Prescription) => setPropertyValue(prescription, "AmoPayingThird", true);

/**
 * Empty is null for this date but emptyDate() for the accident of private life below; keep each as
 * it is.
 */
const forgetMaternity = (prescription: Prescription) => setPropertyValue(prescription, "MaternityDate", null);

const forgetPrivacyAccident = (prescription: Prescription) =>
  setPropertyValue(prescription, "PrivacyAccidentDate", emptyDate());

/**
 * Resetting the flag along with the accident lets the question about the sheet come up again if a
 * work accident is chosen later.
 */
function forgetWorkAccident(prescription: Prescription): void {
  prescription.TreatmentWorkAccident = null;
  prescription.TreatmentWorkAccidentId = null;
  prescription.workAccidentSheetAsked = false;
}
