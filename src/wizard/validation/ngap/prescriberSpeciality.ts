/*
 * Looks for a care whose act doesn't suit the prescriber and refuses the prescription at the first
 * one found. Each act name is put to the checkers in turn, and the checker that refuses also
 * builds the message, so the verdict and its explanation stay together.
 */
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { DoctorPrescriberRequiredForNgapChecker } from "../../../rules/ngap/checks/DoctorPrescriberRequiredForNgapChecker.js";
import { NursePrescriberRequiredForNgapChecker } from "../../../rules/ngap/checks/NursePrescriberRequiredForNgapChecker.js";
import { NgapNamesNurseHelper as names } from "../../../rules/ngap/tables/NgapNamesNurseHelper.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { success } from "../../../services/popups/inputsValidation.js";

/** The vaccination has one act for a doctor's prescription, and others for the nurse's own. */
const checkers = [
  new DoctorPrescriberRequiredForNgapChecker([names.INJ19]),
  new NursePrescriberRequiredForNgapChecker([names.PINJ19, names.PINJI19]),
];

export function validatePrescriberSpeciality(prescription: Prescription): InputsValidationResult {
  // The secure type can change the verdict: PINJ19 from speciality 1 is refused on Paper but
  // passes with HadSsiad.
  const isHad = SecureTypeHelper.isHadSecureType(prescription.SecureType);
  for (const { ngapName } of prescription.getNotDeletedTreatmentCares()) {
    const refusing = checkers.find((it) => it.isPrescriberIncompatible(ngapName, prescription.Prescriber, isHad));
    if (!refusing) continue;
    // Returning here means that a second incompatible act is reported only once this one has been
    // corrected.
    return new InputsValidationResult("Prescriber", refusing.buildPrescriberIncompatibilityMessageBoxInfo(ngapName));
  }
  return success();
}
