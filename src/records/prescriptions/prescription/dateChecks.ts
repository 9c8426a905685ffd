/*
 * These checks compare a prescription's dates with each other, with the patient's birth and with
 * today, and verify the work accident's date and number. Three of them set up the shared day
 * comparison with the right wording and expected side. The others build their own results: a
 * validation result for an act, and a message box or null for the accident. They change nothing on
 * the prescription.
 */
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Checker from "../../../foundation/identifiers/Checker.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { DateRange } from "../../../foundation/objects/DateRange.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import type { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { engine } from "../../../shared.js";
import { compareDateToDate } from "./compareDateToDate.js";
import type { Prescription } from "./Prescription.js";

/**
 * Follows the word "date" in the messages and titles, as in "Date de prescription incohérente".
 */
const ofPrescription = "de prescription";

export function compareDateToPrescriptionDate(
  this: Prescription,
  date: Date | null | undefined,
  property: string,
  designation: string,
  expected: ComparerResult,
): InputsValidationResult {
  // The given date is the one refused, under the given property. With Smaller, 2 March fails
  // against a prescription of 1 March.
  return compareDateToDate(date, property, designation, this.PrescriptionDate, ofPrescription, expected);
}

export function comparePrescriptionDateToDate(
  this: Prescription,
  date: Date | null | undefined,
  designation: string,
  expected: ComparerResult,
): InputsValidationResult {
  // The roles are swapped: the prescription's own date is now the one refused, so the expected
  // side is seen from it.
  return compareDateToDate(this.PrescriptionDate, "PrescriptionDate", ofPrescription, date, designation, expected);
}

/** Refuses a date before the patient's birth. */
export function compareDateToBirthday(
  this: Prescription,
  date: Date | null | undefined,
  property: string,
  designation: string,
): InputsValidationResult {
  // Escaped because the name becomes part of the message: "A<B" appears as "A&lt;B". Without a
  // patient the birth date is missing as well, so the check passes and this text goes unused.
  const ofBirth = `de naissance du patient « ${escapeText(this.Patient?.getFullName())} »`;
  return compareDateToDate(
    date,
    property,
    designation,
    this.Patient?.getBirthdayDate(),
    ofBirth,
    ComparerResult.Greater,
  );
}

/** An act lies between the prescription's day and today, both included. */
export function checkAllowanceDate(this: Prescription, date: Date): ModelInputsValidationResult {
  // The reason must continue the sentence after "ne peut être".
  const refuse = (reason: string, title: string) =>
    new engine.ModelInputsValidationResult(
      "Date",
      `La date de l'acte au ${Dates.getDefaultDateText(date)} ne peut être ${reason}.\n\nVeuillez corriger SVP.`,
      title,
    );
  // Both sides are cut to the day, so an act on 2 March at midnight is accepted for a prescription
  // made that day at 9. Without a prescription date there is no lower limit.
  if (this.PrescriptionDate && datePart(date) < datePart(this.PrescriptionDate)) {
    return refuse(
      `antérieure à celle de la prescription du ${Dates.getDefaultDateText(this.PrescriptionDate)}`,
      "Acte antérieur à la prescription",
    );
  }
  // Cutting the act to its day lets one dated today at 18 pass, even if that hour is still to
  // come.
  if (datePart(date) <= dateNow()) return new engine.ModelInputsValidationResult(true);
  return refuse(
    `postérieure à la date de la facture qui est le ${Dates.getDefaultDateText(dateNow())} (date du jour)`,
    "Acte postérieur à celle de la facture (date du jour)",
  );
}

export function getWorkAccidentDateLimit(this: Prescription): DateRange {
  // The start is open: an accident may lie as far back as needed, up to the prescription date.
  return new DateRange(null, this.PrescriptionDate);
}

export function checkWorkAccidentDate(this: Prescription): MessageBoxInfo | null {
  const date = this.TreatmentWorkAccident?.AccidentDate;
  const limit = `la date de prescription (${Dates.getDefaultDateText(this.PrescriptionDate)})`;
  // Tested before the range, so that a date not yet entered gets its own message instead of being
  // called incorrect.
  if (Dates.isNullOrEmpty(date)) {
    return new MessageBoxInfo(
      `Veuillez saisir la date de l'AT/MP ou vérifiez qu'elle est antérieure à ${limit}.`,
      "Date de l'AT/MP non indiquée",
    );
  }
  // Null leaves the range open at the start; the prescription's own day is accepted.
  if (Dates.isBetween(date, null, this.PrescriptionDate)) return null;
  return new MessageBoxInfo(`La date de l'AT/MP ne peut être postérieure à ${limit}.`, "Date de l'AT/MP incorrecte");
}

export function checkATNumber(this: Prescription): MessageBoxInfo | null {
  // The checker keeps the reason of its last failure in shared state, so the message must be read
  // right after this call, before another number is checked.
  if (Checker.checkWorkAccidentNumber(this.TreatmentWorkAccident?.AccidentNumber)) return null;
  return new MessageBoxInfo(Checker.lastCheckLuhnMessage, "N° d'AT/MP invalide");
}
