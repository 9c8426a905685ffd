import { waitOnSingletonLoading } from "../../invoicing/referenceData/loading/ObjectLoader.js";
import { TreatmentEditingContext } from "../../invoicing/referenceData/TreatmentEditingContext.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import { initNavigationObjectId } from "../practice/NavigationObjects.js";

/**
 * Gives a patient what a stored one has: identifiers on all records, and a name for the fund, which the
 * prescription's checks need. False means that the reference data, which hold the names, could not be loaded.
 */
export function completePatient(patient: Patient, callback: (isComplete: boolean) => void): void {
  initNavigationObjectId(patient);
  const amo = patient.AmoSupport?.Amo;
  if (!amo || amo.Name) {
    callback(true);
    return;
  }
  waitOnSingletonLoading(TreatmentEditingContext, (success, context) => {
    if (context) amo.Name = context.amoCodificationManager.getAmoName(amo.getAmoCode());
    callback(success);
  });
}
