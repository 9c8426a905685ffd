/** From a Vitale card to a stored patient: reading it, choosing its beneficiary, filling the file and saving it. */
export { selectBeneficiary, selectVitaleBeneficiary, showBeneficiaries } from "./beneficiaryChoice.js";
export { checkAndUpdateBirthdayCentury } from "./birthdayCentury.js";
export { readVitale, readVitaleAndSelectBeneficiary } from "./cardReading.js";
export { initPatientFromVitale, initPatientFromVitaleConfirmed } from "./filling.js";
export { askForUpdatePatientNames } from "./identityChecks.js";
export { askMergePatient, askUpdatePatient, mergePatient, selectPatientToUpdate } from "./patientChoice.js";
export { fusionPatient, initAmoAmcTooltips } from "./patientPages.js";
export {
  createPatient,
  loadPatientAndVitaleCardDatas,
  savePatient,
  updatePatient,
  updatePatientCertifiedNir,
  updatePatientWithADRiQueryResult,
} from "./saving.js";
export { getPatientsForVitale, updatePatientsForVitale } from "./storedPatients.js";
