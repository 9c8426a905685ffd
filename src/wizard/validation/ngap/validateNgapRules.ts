/*
 * Runs the checks that need the acts of a whole prescription and hands back one result, so that
 * the caller has at most one message to show. Three checks go through firstFailure in a fixed
 * order, and the one on care series follows only when they have passed.
 */
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { firstFailure } from "../../../services/popups/inputsValidation.js";
import { NgapIncompatibilityWithCareSeriesInputsValidator } from "./NgapIncompatibilityWithCareSeriesInputsValidator.js";
import { validateSingleNgapByHour } from "./oncePerPassage.js";
import { validatePrescriberSpeciality } from "./prescriberSpeciality.js";
import { validateSingleActs } from "./singleActs.js";

/** All the NGAP rules that span a prescription, the same in every mode. Gives the first that is broken. */
export async function validateNgapRules(
  prescription: Prescription,
  context: TreatmentEditingContext,
): Promise<InputsValidationResult> {
  // Passed as functions, so that a later check needn't run once an earlier one has failed.
  const result = firstFailure(
    () => validateSingleNgapByHour(prescription),
    () => validateSingleActs(prescription, context),
    () => validatePrescriberSpeciality(prescription),
  );
  // The earlier failure is returned as it is, without building the series validator.
  return result.success ? new NgapIncompatibilityWithCareSeriesInputsValidator(prescription).validate() : result;
}
