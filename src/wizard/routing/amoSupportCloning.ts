import { toObservable } from "../../foundation/model/Observable.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import { isOfOtherFund } from "../../records/amo/support/isOfOtherFund.js";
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
 * The prescription's own support, for an entry to change. Where others name the record too, that is a copy: the support
 * of a former fund was that of the patient's file, and a new prescription has a stored one from the renewed prescription.
 */
export function separateAmoSupport(own: AmoSupport, prescription: Prescription): AmoSupport {
  const isLeftOver = prescription.isNew() || isOfOtherFund(own, prescription.Patient?.AmoSupport);
  return isLeftOver && !own.isNew() ? cloneAmoSupport(own) : own;
}
