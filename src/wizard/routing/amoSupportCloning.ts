import { toObservable } from "../../foundation/model/Observable.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";

/** A copy that the server will store as a new support. */
function cloneAmoSupport(support: AmoSupport): AmoSupport {
  const copy = buildWithProperties(support, AmoSupport);
  copy.Id = null;
  copy.TimeStampDatas = null;
  return copy;
}

/** A patient who has none gives an empty one. */
export const clonePatientAmoSupport = ({ Patient: patient }: Prescription): AmoSupport =>
  patient?.AmoSupport ? cloneAmoSupport(patient.AmoSupport) : new AmoSupport();

export function clonePatientAmoSupportAndApplyToPrescription(prescription: Prescription): void {
  prescription.AmoSupport = toObservable(clonePatientAmoSupport(prescription));
  prescription.AmoSupportId = null;
}

/**
 * The prescription's own support, for an entry to change. A stored one is copied, since other prescriptions may name it
 * too: it was the file's before the patient changed funds, or before two files were merged.
 */
export const separateAmoSupport = (own: AmoSupport): AmoSupport => (own.isNew() ? own : cloneAmoSupport(own));
