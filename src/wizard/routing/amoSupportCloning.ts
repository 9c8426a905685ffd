import { toObservable } from "../../foundation/model/Observable.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";

/** A copy that the server will store as a new support. A patient who has none gives an empty one. */
export function clonePatientAmoSupport({ Patient: patient }: Prescription): AmoSupport {
  const copy = patient?.AmoSupport ? buildWithProperties(patient.AmoSupport, AmoSupport) : new AmoSupport();
  copy.Id = null;
  copy.TimeStampDatas = null;
  return copy;
}

export function clonePatientAmoSupportAndApplyToPrescription(prescription: Prescription): void {
  prescription.AmoSupport = toObservable(clonePatientAmoSupport(prescription));
  prescription.AmoSupportId = null;
}
