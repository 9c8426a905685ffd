import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { clear, replace } from "../../../foundation/lists/editing.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { isOfOtherFund } from "../../amo/support/isOfOtherFund.js";
import { identifyAsNew } from "../../core/identifyAsNew.js";
import { splitByAssessment } from "../cares/careGroups.js";
import { ManyTreatmentCare } from "../cares/ManyTreatmentCare.js";
import { notDeleted } from "../deletion.js";
import type { Treatment } from "../treatments/Treatment.js";
import type { Prescription } from "./Prescription.js";

const { RenewPrescription, ExtendPrescription, DuplicatePrescription, EditPrescription, ViewPrescription } =
  ePrescriptionEditingMode;

const isFollowUp = chooseBy<ePrescriptionEditingMode, boolean>("KelmEnums.ePrescriptionEditingMode", {
  [DuplicatePrescription]: false,
  [EditPrescription]: false,
  [ViewPrescription]: false,
  [RenewPrescription]: true,
  [ExtendPrescription]: true,
});

/** Prepares a loaded prescription. A renewal or an extension makes a new record of it. */
export function initForEditingMode(this: Prescription, mode: ePrescriptionEditingMode): void {
  this.originalPrescriptionId = this.Id;
  this.editingMode = mode;
  if (!isFollowUp(mode)) return;
  this.prescriptionToRenewDate = this.PrescriptionDate;
  this.prescriptionToRenewEhpadSupplement = this.getNotDeletedTreatments().some(
    (treatment) => treatment.EhpadSupplement,
  );
  if (mode === RenewPrescription) {
    this.PrescriptionDate = null;
    leaveFormerFund(this);
  }
  this.TreatmentRenewed = false;
  this.TreatmentToRenewAsked = false;
  for (const treatment of this.Treatments) prepareFollowUp(treatment, mode);
  this.setPrescriptionAld(false, true);
  this.resetAmcRightsForcing();
  // The portable reader secured the old prescription's invoices only.
  if (this.SecureType === SecureType.SV_TLA) this.SecureType = SecureType.SV_Visite;
  renewIdentities(this);
}

/** The editors work on acts of their own class. */
export function initAllowanceAddingMode(this: Prescription): void {
  for (const treatment of this.Treatments) {
    const cares = treatment.TreatmentCares.map((care) => buildWithProperties(care, ManyTreatmentCare));
    if (cares.length > 0) replace(treatment.TreatmentCares, cares);
    treatment.splitCares();
  }
}

/** What was answered for a stored work accident isn't asked again. */
export function initWorkAccidentEditingFlags(this: Prescription): void {
  this.workAccidentSheetAsked = this.RiskType === RiskType.WorkAccident;
  this.vitaleWorkAccidentDisplayed = this.workAccidentSheetAsked && this.isVitaleSecureType();
}

/**
 * Rights end with the fund that gave them, so those of the patient's file come in their place. Free care and an answer
 * of the rights service hold for the prescription itself. In the degraded mode without a card, the user may have chosen
 * the fund.
 */
function leaveFormerFund(prescription: Prescription): void {
  const { AmoSupport: own, Patient: patient } = prescription;
  const onFile = patient?.AmoSupport;
  if (!onFile || !isOfOtherFund(own, onFile) || prescription.isSmgSupport()) return;
  if (own?.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi) return;
  if (prescription.isSvDegradedSecureType() && !prescription.getPatientVitale()) return;
  prescription.AmoSupport = onFile;
  prescription.AmoSupportId = onFile.Id;
}

/** Assessments, calendar dates, agreements and forcings held for the old prescription only. */
function prepareFollowUp(treatment: Treatment, mode: ePrescriptionEditingMode): void {
  treatment.EhpadSupplement = false;
  replace(treatment.TreatmentCares, splitByAssessment(treatment.TreatmentCares).actes);
  treatment.splitCares();
  const intervals = notDeleted(treatment.TreatmentIntervals);
  if (intervals[0]) treatment.oldCareIntervalType = intervals[0].IntervalType;
  if (intervals.some(({ IntervalType }) => IntervalType === CareIntervalType.CalendarDates))
    clear(treatment.TreatmentIntervals);
  for (const care of treatment.TreatmentCares) {
    care.clearAgreement();
    care.clearForcings();
  }
  if (mode === ExtendPrescription) treatment.CareEndDate = null;
}

/** The supports keep theirs. */
function renewIdentities(prescription: Prescription): void {
  identifyAsNew(prescription);
  const { TreatmentWorkAccident: accident } = prescription;
  if (accident) {
    accident.TreatmentId = prescription.Id;
    prescription.TreatmentWorkAccidentId = identifyAsNew(accident);
  }
  for (const treatment of prescription.Treatments) {
    treatment.PrescriptionId = prescription.Id;
    identifyAsNew(treatment);
    for (const child of [...treatment.TreatmentIntervals, ...treatment.TreatmentCares]) {
      child.TreatmentId = treatment.Id;
      identifyAsNew(child);
    }
    for (const care of treatment.TreatmentCares) {
      if (!care.WithoutNgapTreatmentCareInfo) continue;
      identifyAsNew(care.WithoutNgapTreatmentCareInfo, care.Id);
      if (!care.WithoutNgapTreatmentCareInfo.isDeleted) care.WithoutNgapTreatmentCareInfoId = care.Id;
    }
  }
}
