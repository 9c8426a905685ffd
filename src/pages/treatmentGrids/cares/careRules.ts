import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import { defaultBsiDistribution } from "../../../records/prescriptions/cares/applyNgap.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { globals } from "../../../shared.js";
import { isEnteredInSessions } from "../../../wizard/workflows/treatments/TreatmentHelper.js";

export const isBsx = (care: TreatmentCare): boolean => AllowanceCode.isBsxCode(care.AllowanceCode);

/** The rule of an act outside the nomenclature, or paid by a HAD/SSIAD, is never the user's to choose. */
export const isCareInvoicingRatioEditionAllowed = (secureType: SecureType | null): boolean =>
  !SecureTypeHelper.isHnSecureType(secureType) && secureType !== SecureType.HadSsiad;

export const isHourColumnVisible = (treatment: Treatment): boolean =>
  !treatment.isRdvCareDurationType() && !isEnteredInSessions();

/**
 * The hours of a physiotherapist's acts aren't shown. A new act is done with the others, or like the last one that was
 * removed, and not at an assessment's hour.
 */
export function takeHourOfActs(care: TreatmentCare, treatment: Treatment, removed?: TreatmentCare | null): void {
  if (!isEnteredInSessions()) return;
  const act = treatment.actes.at(-1) ?? removed;
  if (act || treatment.TreatmentCares.length > 0) care.Hour = act?.Hour ?? null;
}

export const hasRepartition = (treatment: Treatment): boolean =>
  TreatmentCare.isBsiRepartitionAvailable() && treatment.getNotDeletedTreatmentCares().some(isBsx);

/** A package never stays without its share. */
export function fillRepartitions(treatment: Treatment): void {
  for (const care of treatment.TreatmentCares.filter(isBsx)) {
    if (care.BsiDistribution == null) setPropertyValue(care, "BsiDistribution", defaultBsiDistribution);
  }
}

/** Applies an act, or none. The share that the user gave a package survives the change to another package. */
export function chooseAct(care: TreatmentCare, ngap: Ngap | null, treatment: Treatment): boolean {
  const share = isBsx(care) ? care.BsiDistribution : null;
  const isChanged = care.setNgap(ngap, treatment.getFirstCareDate());
  if (share != null && care.BsiDistribution != null) setPropertyValue(care, "BsiDistribution", share);
  treatment.aTXAndPLXasked = false;
  return isChanged;
}

export function setAldRelated(care: TreatmentCare, isRelated: boolean, prescription: Prescription): void {
  setPropertyValue(care, "AldRelated", isRelated);
  if (prescription.PrescriptionAld) return;
  const isAnyRelated = prescription
    .getNotDeletedTreatments()
    .some((treatment) => treatment.getNotDeletedTreatmentCares().some((other) => other.AldRelated));
  // A tick contradicts the "no" that was answered, and taking the last tick away gives that answer.
  if (isRelated) prescription.PrescriptionAldAsked = false;
  else if (!isAnyRelated && prescription.isAldQuestionDisplayable(false)) prescription.PrescriptionAldAsked = true;
}

/** The certification tests begin each new prescription with the same act. */
export function addFirstCndaCare(
  { prescription, treatment }: { prescription: Prescription; treatment: Treatment },
  ngaps: readonly Ngap[],
  addCare: () => TreatmentCare,
): void {
  const { cndaParams } = globals.KelmConfig;
  if (!isCndaMode() || !cndaParams) return;
  if (prescription.Treatments.length > 0 || treatment.TreatmentCares.length > 0) return;
  const { FirstCareNgapId: id, FirstCareHour: hour } = cndaParams;
  const ngap = Guid.isNullOrEmpty(id) ? null : singleOrDefault(ngaps, null, ({ Id }) => Id === id);
  if (!ngap && !hour) return;
  const care = addCare();
  if (hour) setPropertyValue(care, "Hour", hour);
  if (ngap) care.setNgap(ngap, treatment.getFirstCareDate());
}
