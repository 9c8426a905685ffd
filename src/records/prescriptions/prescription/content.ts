/*
 * These functions take a prescription as `this` and call each other through it, so they work as
 * its methods. They tell its type and secure type, link the patient and the prescriber, and read
 * or delete its treatments and acts. Reading goes down from the prescription to its treatments and
 * then to their acts, leaving out deleted records on both levels. The questions about acts build
 * on that one list, so a change to what counts as deleted reaches them too.
 */
import { RiskType } from "../../../codes/amo/RiskType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { engine } from "../../../shared.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { Prescriber } from "../../people/prescribers/Prescriber.js";
import type { TreatmentCare } from "../cares/TreatmentCare.js";
import { deleteRecords, notDeleted } from "../deletion.js";
import type { Treatment } from "../treatments/Treatment.js";
import type { Prescription } from "./Prescription.js";

export function isStandard(this: Prescription): boolean {
  return this.Type === ePrescriptionType.Standard;
}

export function isRemoteInspection(this: Prescription): boolean {
  return this.Type === ePrescriptionType.RemoteInspection;
}

export function isIPA(this: Prescription): boolean {
  return this.Type === ePrescriptionType.IPA;
}

/** The server sends no link from a prescription to a nursing care plan (DSI). */
export function isCreatedFromDsi(this: Prescription): boolean {
  return false;
}

export function isVitaleSecureType(this: Prescription): boolean {
  // A missing secure type answers false here, before the helper is asked; the two functions below
  // hand it over as it is.
  return this.SecureType != null && SecureTypeHelper.isFseWithVitale(this.SecureType);
}

export function isSvDegradedSecureType(this: Prescription): boolean {
  return SecureTypeHelper.isDegradedInvoicing(this.SecureType);
}

export function isElectronicSecureType(this: Prescription): boolean {
  return SecureTypeHelper.isElectronicInvoicing(this.SecureType);
}

/** Call `initWithPatient` first. */
export function setPatient(this: Prescription, patient: Patient | null | undefined): void {
  // Object and identifier change together, and undefined is stored as null, so clearing the
  // patient leaves no stale identifier behind.
  setPropertyValue(this, "Patient", patient ?? null);
  setPropertyValue(this, "PatientId", patient?.Id ?? null);
}

export function setPrescriber(this: Prescription, prescriber: Prescriber | null | undefined): void {
  setPropertyValue(this, "Prescriber", prescriber ?? null);
  // The completeness check for printing looks at this identifier, not at the object, so the two
  // must stay in step.
  setPropertyValue(this, "PrescriberId", prescriber?.Id ?? null);
}

export function getPrescriberFullName(this: Prescription): string {
  return this.Prescriber?.getFullName() ?? "";
}

/** Whether it holds all that the printed request for a prior agreement shows. */
export function isPrescriptionCompleteForEPPrinting(this: Prescription): boolean {
  // The dates required depend on the risk: a maternity needs PrescriptionDate and MaternityDate, a
  // work accident PrescriptionDate and AccidentDate, another risk just the first. One missing date
  // makes the answer false.
  const dates = [this.PrescriptionDate];
  if (this.RiskType === RiskType.Maternity) dates.push(this.MaternityDate);
  // Without accident data this pushes undefined, which counts as a missing date.
  if (this.RiskType === RiskType.WorkAccident) dates.push(this.TreatmentWorkAccident?.AccidentDate);
  return !Guid.isNullOrEmpty(this.PrescriberId) && !dates.some(Dates.isNullOrEmpty);
}

export function getNotDeletedTreatments(this: Prescription): Treatment[] {
  return notDeleted(this.Treatments);
}

/** The acts of all treatments. */
export function getNotDeletedTreatmentCares(this: Prescription): TreatmentCare[] {
  return this.getNotDeletedTreatments().flatMap((treatment) => treatment.getNotDeletedTreatmentCares());
}

export function isTreatmentAgreementRequired(this: Prescription): boolean {
  return this.getNotDeletedTreatmentCares().some((care) => care.AgreementRequired);
}

/** True without acts. */
export function hasOnlyHNTreatmentCare(this: Prescription): boolean {
  return this.getNotDeletedTreatmentCares().every((care) => care.isHn());
}

export function deleteNonHnTreatmentCare(this: Prescription): void {
  for (const treatment of this.Treatments) {
    deleteRecords(
      treatment.TreatmentCares,
      (care) => !care.isHn(),
      (care) => care.flagAsDeleted(),
    );
    // The remaining acts are numbered again from 1 without gaps: if the second of three is
    // deleted, the third gets number 2.
    for (const [i, care] of treatment.getNotDeletedTreatmentCares().entries()) care.LineNumber = i + 1;
    // Comes last, when deletions and line numbers are settled.
    treatment.splitCares();
  }
}

export function removeAllTreatments(this: Prescription): void {
  deleteRecords(
    this.Treatments,
    () => true,
    (treatment) => treatment.flagAsDeleted(),
  );
}

export function getMessageBoxToolTipInfosTextHtml(this: Prescription): string {
  return engine.InvoiceHelper.getMessageBoxToolTipInfosTextHtml(this);
}
