/*
 * Tests one date against an upper and a lower bound. The upper bound is the prescription date, or
 * the current date when there is no prescription or its date is empty; the lower one is the
 * patient's birthday. Both comparisons get the same property and designation, so a failure
 * concerns the same input whichever bound is broken.
 */
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { compareDateToDate } from "../../../records/prescriptions/prescription/compareDateToDate.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { firstFailure } from "../../../services/popups/inputsValidation.js";

/** An accident or a pregnancy lies between the patient's birth and the prescription, or today while that has no date. */
export function checkRiskDate(
  prescription: Prescription | null | undefined,
  date: Date | null | undefined,
  property: string,
  designation: string,
): InputsValidationResult {
  const { Smaller } = ComparerResult;
  // The upper bound comes first and so takes precedence when both fail. Without a prescription
  // there is no birthday to compare with, and null reports nothing.
  return firstFailure(
    () =>
      prescription && !Dates.isNullOrEmpty(prescription.PrescriptionDate)
        ? prescription.compareDateToPrescriptionDate(date, property, designation, Smaller)
        : compareDateToDate(date, property, designation, dateNow(), "du jour", Smaller),
    () => prescription?.compareDateToBirthday(date, property, designation) ?? null,
  );
}
