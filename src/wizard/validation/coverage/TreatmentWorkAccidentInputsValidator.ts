/*
 * Checks the date, managing organisation, number and ship owner answer of a work accident, and
 * returns the first problem found. The organisation's code is checked before the regime is read
 * from it, and that regime decides which of the last two answers is needed. A missing value (null)
 * is reported as an open question, while an empty text passes unless the user said that there is
 * something to enter. The result is completed with the prescription's details and kept as the
 * validator's current result.
 */
import { eAmoCodeComponentLength } from "../../../codes/amo/eAmoCodeComponentLength.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Checker from "../../../foundation/identifiers/Checker.js";
import { cutAmoCode, isInputCodeValid } from "../../../records/amo/AmoHelper.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, firstFailure, success } from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";
import { checkRiskDate } from "./checkRiskDate.js";

/** The record, or the model of its step. Null is a question not answered; an empty text is the answer "none". */
interface WorkAccidentData {
  readonly AccidentDate?: Date | null;
  readonly AmoCode?: string | null;
  readonly AccidentNumber?: string | null;
  readonly AccidentCoveredByShipOwner?: boolean | null;
}

const { RegimeCodeLength, CaisseCodeLength, CentreCodeLength } = eAmoCodeComponentLength;
const invalidCodeTitle = "Code de l'organisme gestionnaire de l'AT invalide";

/** Checks the data of a work accident or an occupational disease (AT/MP). */
export class TreatmentWorkAccidentInputsValidator extends InputsValidator {
  /** The flags are the user's answers that there is such a code, and such a number. */
  validate(
    accident: WorkAccidentData,
    prescription: Prescription | null | undefined,
    hasAmoCode?: boolean | null,
    hasNumber?: boolean | null,
  ): InputsValidationResult {
    // An empty or missing code falls back on the patient's regime. "067510001" gives "06" and so
    // asks for the ship owner answer; with neither a code nor a prescription no regime matches,
    // and neither the number nor that answer is demanded.
    const isOfRegime = (code: RegimeCode) =>
      (accident.AmoCode ? cutAmoCode(accident.AmoCode).RegimeCode : prescription?.getRegimeCode()) === code;
    // The order matters: when the regime is read for the number and the ship owner, the code has
    // already passed or is empty, so a malformed code isn't used to choose the questions.
    const result = firstFailure(
      () => requireDate(accident.AccidentDate),
      () => checkRiskDate(prescription, accident.AccidentDate, "AccidentDate", "d'AT/MP"),
      () => checkAmoCode(accident.AmoCode, hasAmoCode === true),
      () => (isOfRegime(RegimeCode.General) ? checkNumber(accident.AccidentNumber, hasNumber === true) : null),
      () => (isOfRegime(RegimeCode.Enim) ? requireShipOwnerAnswer(accident) : null),
    );
    return this._keep(this._completeInvalidMessageWithPrescriptionInfos(result, prescription));
  }

  /** The failure is then the current result. */
  validateRegimeCode(code: string): boolean {
    return this._keep(checkRegime(code) ?? success()).success;
  }
}

function requireDate(date: Date | null | undefined): Finding {
  // Covers the empty date value as well as null, so that it isn't passed on to the comparison with
  // the prescription date.
  if (!Dates.isNullOrEmpty(date)) return null;
  return failure(
    "TreatmentWorkAccident.AccidentDate",
    "La date d'AT/MP doit être indiquée.\n\nS'il ne s'agit pas d'un AT/MP, veuillez sélectionner une autre prise en charge.",
    "Date d'AT/MP requise",
  );
}

function checkAmoCode(code: string | null | undefined, isExpected: boolean): Finding {
  // Null has to be handled first: it means that the question is open, and trim would throw on it.
  if (code == null) {
    const message = "La présence ou non du code de l'organisme gestionnaire de l'AT n'a pas indiquée.";
    return failure("AmoCode", message, "Organisme gestionnaire de l'AT présent ?");
  }
  if (isExpected && !code.trim()) {
    const message = "Le code de l'organisme gestionnaire de l'AT n'a pas été saisie.";
    return failure("AmoCode", message, "Code de l'organisme gestionnaire de l'AT manquant");
  }
  // Reached with an empty text only when no code was announced. A text of spaces isn't equal to it
  // and goes on to be cut and checked like a code.
  if (code === "") return null;
  const parts = cutAmoCode(code);
  // The parts are checked from left to right and the first failure is returned. For "0112" the
  // regime "01" passes, then "12" fails as a fund code of three digits.
  return (
    checkRegime(parts.RegimeCode) ??
    checkPart(parts.CaisseCode, "Code caisse", CaisseCodeLength) ??
    checkPart(parts.CentreCode, "Code centre", CentreCodeLength)
  );
}

function checkRegime(code: string): Finding {
  const malformed = checkPart(code, "Code régime", RegimeCodeLength);
  // Returns the shape failure if there is one, or null for a known code. "11" has the right length
  // but isn't among the regime codes, so it goes on to the message below.
  if (malformed || Object.values<string>(RegimeCode).includes(code)) return malformed;
  const message = `Le code régime « ${code} » n'existe pas.\n\nVeuillez corriger le code AMO gestionnaire de l'AT.`;
  return failure("AmoCode", message, invalidCodeTitle);
}

function checkPart(part: string, name: string, digits: number): Finding {
  if (isInputCodeValid(part, digits)) return null;
  // An empty part is reported as missing, for example the fund code in "01"; a part with some text
  // is reported as incomplete.
  const problem = part ? "est incomplète" : "n'est pas indiquée";
  const message = `La partie « ${name} » du code de l'organisme gestionnaire de l'AT ${problem}.\n\nElle doit être composée de ${digits} chiffres.`;
  return failure("AmoCode", message, invalidCodeTitle);
}

function checkNumber(number: string | null | undefined, isExpected: boolean): Finding {
  const refuse = (message: string, title: string) => failure("AccidentNumber", message, title);
  // Null and the empty text differ here too: null means that the user hasn't said whether there is
  // a number, and it fails whatever the flag says.
  if (number == null) return refuse("La présence ou non du numéro d'AT n'a pas indiquée.", "Numéro d'AT présent ?");
  if (number === "") return isExpected ? refuse("Le numéro d'AT n'a pas été saisi.", "Numéro d'AT manquant") : null;
  // The message belongs to the check that has just run, so it must be read after that call and
  // before another check replaces it.
  return Checker.checkWorkAccidentNumber(number) ? null : refuse(Checker.lastCheckLuhnMessage, "N° d'AT invalide");
}

function requireShipOwnerAnswer({ AccidentCoveredByShipOwner }: WorkAccidentData): Finding {
  // False passes: it is the user's answer that the ship owner does not cover the accident.
  if (AccidentCoveredByShipOwner != null) return null;
  return failure(
    "AccidentCoveredByShipOwner",
    "Il n'a pas été indiqué si l'armateur prend en charge l'AT.",
    "Prise en charge de l'AT par l'armateur ?",
  );
}
