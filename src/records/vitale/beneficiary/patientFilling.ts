import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { engine } from "../../../shared.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { Patient } from "../../people/patients/Patient.js";
import { endingOnce } from "../patientFile/endingOnce.js";
import { fillAddress } from "../patientFile/fillAddress.js";
import { fillIdentity } from "../patientFile/fillIdentity.js";
import { keepAttestationSupport, keepCardSupport } from "../patientFile/patientSupports.js";
import type { VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";

/**
 * Gives a patient the beneficiary's identity, complementaries and address. The patient already has the insured person's
 * NIR and the AMO support. What was set before a failure stays.
 */
export function fillPatientIncludingLocality(
  this: VitaleBeneficiaryGeneric,
  patient: Patient,
  updateNames: boolean,
  amoSupport: AmoSupport | null,
  callback: (success: boolean) => void,
): void {
  fillIdentity(this, patient, updateNames);
  if (this.getVitaleDataSource() === eVitaleDataSource.VitaleCard) keepCardSupport(this, patient, amoSupport);
  else keepAttestationSupport(this, patient, amoSupport);
  endingOnce(callback, (end, resume) => {
    const onSuccess = (step: () => void) => resume((success: boolean) => (success ? step() : end(false)));
    const completeCardSupport = () => findOrganisation(patient.VitaleAmcSupport, amoSupport, end);
    const completeSupports = () =>
      findOrganisation(patient.AttestationAmcSupport, amoSupport, onSuccess(completeCardSupport));
    fillAddress(this, patient, onSuccess(completeSupports));
  });
}

/** A support whose organisation the server can't tell stays without one; only a failed request stops the filling. */
function findOrganisation(
  support: AmcSupportBase | null | undefined,
  amoSupport: AmoSupport | null,
  callback: (success: boolean) => void,
): void {
  if (!support || support.Amc) {
    callback(true);
    return;
  }
  engine.AmcSupportManager.fillAmcSupportWithAmc(support, amoSupport?.Amo ?? null, true, (failure) => {
    if (!failure) return callback(true);
    failure.dialogResultCallback = () => callback(false);
    showAndCallback(failure);
  });
}
