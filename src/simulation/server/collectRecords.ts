/*
 * Walks the prescriptions it is given and pulls out the people, supports, agreements and acts they
 * point at. Each collector but one maps prescriptions, treatments or acts to a reference, then
 * lets a shared filter drop null and undefined and keep one record per `Id`. Patients are the
 * exception: they aren't made distinct, and their cards are changed on the way.
 */
import { distinct } from "../../foundation/lists/querying.js";
import type { MedicalObject } from "../../records/core/MedicalObject.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { prescribedActs, treatmentsOf } from "./invoices/PrescribedAct.js";

/** The records that invoices refer to, which the server sends beside them. */

type Prescriptions = readonly Prescription[];

/** The first of each `Id`. */
export const distinctRecords = <T extends MedicalObject>(records: readonly (T | null | undefined)[]): T[] =>
  distinct(
    records.filter((record) => record != null),
    ({ Id }) => Id,
  );

/**
 * A treatment without a `CareBeginHp` adds nothing, and a pair that several treatments share comes
 * out once.
 */
export const collectHpExecutes = (prescriptions: Prescriptions) =>
  distinctRecords(treatmentsOf(prescriptions).map((treatment) => treatment.CareBeginHp));

/** A substitute's invoice names the holder. */
export const collectHps = (prescriptions: Prescriptions) =>
  distinctRecords(collectHpExecutes(prescriptions).flatMap((pair) => [pair.PhysicalHp, pair.HolderHp]));

export const collectPrescribers = (prescriptions: Prescriptions) =>
  distinctRecords(prescriptions.map(({ Prescriber }) => Prescriber));

/** One for each prescription. With a stored card the server sends no list of beneficiaries. */
export function collectPatients(prescriptions: Prescriptions): Patient[] {
  // A patient with two prescriptions is listed twice, while a prescription without a patient is
  // passed over.
  const patients = prescriptions.flatMap(({ Patient }) => Patient ?? []);
  // Patients without a card give an empty list here, so they stay as they are.
  for (const card of patients.flatMap((patient) => patient.getVitale() ?? [])) card.VitaleBeneficiaries = null;
  return patients;
}

/**
 * Where the prescription and its patient hold supports with the same `Id`, the prescription's own
 * object wins because it comes first.
 */
export const collectAmoSupports = (prescriptions: Prescriptions) =>
  distinctRecords(prescriptions.flatMap(({ AmoSupport, Patient }) => [AmoSupport, Patient?.AmoSupport]));

export const collectAmcSupports = (prescriptions: Prescriptions) =>
  distinctRecords(
    prescriptions.flatMap(({ AmcSupport, Patient }) => [
      AmcSupport,
      Patient?.AttestationAmcSupport,
      Patient?.VitaleAmcSupport,
    ]),
  );

export const collectTreatmentWorkAccidents = (prescriptions: Prescriptions) =>
  distinctRecords(prescriptions.map(({ TreatmentWorkAccident }) => TreatmentWorkAccident));

/**
 * Acts without an agreement drop out with the nulls.
 */
export const collectTreatmentCareAgreements = (prescriptions: Prescriptions) =>
  distinctRecords(prescribedActs(prescriptions).map(({ care }) => care.TreatmentCareAgreement));

export const collectNgaps = (prescriptions: Prescriptions) =>
  distinctRecords(prescribedActs(prescriptions).map(({ care }) => care.ngap));
