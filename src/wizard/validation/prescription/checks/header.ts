/*
 * Validates the header of a prescription (type, date, prescriber) and asks the questions that
 * depend on it. The plain checks run first, and a failure among them is returned before any
 * question is asked. Requirements grow with the validation mode: several fields may stay empty on
 * saving but are required from invoicing on. Questions return a pending result, and their answers
 * either report through the callback or resume the validation with a flag on the prescription that
 * keeps the same question from coming back.
 */
import type { PrescriptionValidationInputsMode } from "../../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { ComparerResult } from "../../../../codes/runtime/ComparerResult.js";
import { isHnSecureType } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import * as Guid from "../../../../foundation/identifiers/Guid.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { dateNow } from "../../../../foundation/objects/Values.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../../services/popups/InputsValidationResult.js";
import {
  ask,
  type Finding,
  failure,
  firstFailure,
  type Question,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import { isSecuredWithCards } from "../../coverage/isSecuredWithCards.js";
import type { InputsValidator } from "../../InputsValidator.js";
import { PrescriberInputsValidator } from "../PrescriberInputsValidator.js";
import { askAboutOutdatedAgreements, type PreviousHeader } from "./agreements.js";

interface HeaderOptions extends PreviousHeader {
  /** The user wasn't asked whether the acts are isolated. */
  modeHadSsiad: boolean;
}

const { Yes, No, Cancel } = DialogResult;

export function checkHeader(
  validator: InputsValidator,
  prescription: Prescription,
  options: HeaderOptions,
  callback: ValidateCallback,
): InputsValidationResult {
  const isInvoicing = validator._isAtLeastForInvoicing();
  // The order decides which problem the user sees first, since a single failure is reported: with
  // both the type and the date missing, the message is about the type.
  const result = firstFailure(
    () => checkKind(prescription, isInvoicing && !options.modeHadSsiad),
    () => checkDate(prescription, isInvoicing),
    () => checkPrescriber(validator, prescription),
  );
  // The prescription's details are added to failures here, so the three checks return bare
  // messages. The questions below build their own text and are returned as they are.
  if (!result.success) return validator._completeInvalidMessageWithPrescriptionInfos(result, prescription);
  return (
    askForPreventionQualifier(validator, prescription, callback) ??
    askAboutOutdatedAgreements(prescription, options, callback) ??
    result
  );
}

function checkKind({ Type, IsolatedCare }: Prescription, mustTellIfIsolated: boolean): Finding {
  if (Type == null) return failure("Type", "Le type de prescription doit être indiqué.", "Type de prescription requis");
  // False is a real answer, meaning acts in series; only null or undefined counts as not told.
  if (IsolatedCare != null || !mustTellIfIsolated) return null;
  const message = "La notion d'actes isolés ou d'actes en série doit être indiquée.";
  return failure("IsolatedCare", message, "Actes isolés ou en série ?");
}

/** Care outside the nomenclature has no header screen, and is invoiced without a date or a prescriber. */
const isPrescribed = (type: Prescription["SecureType"]): boolean => !isHnSecureType(type);

/** A prescription may be saved ahead of its date, but not invoiced. */
function checkDate(prescription: Prescription, isInvoicing: boolean): Finding {
  if (isInvoicing && isPrescribed(prescription.SecureType) && Dates.isNullOrEmpty(prescription.PrescriptionDate)) {
    return failure("PrescriptionDate", "La date de prescription doit être indiquée.", "Date de prescription requise");
  }
  const birthday = prescription.Patient?.getBirthdayDate();
  // The limit of today applies to invoicing only, while the comparison with the patient's birth
  // date runs in every mode, saving included.
  return firstFailure(
    () =>
      isInvoicing ? prescription.comparePrescriptionDateToDate(dateNow(), "du jour", ComparerResult.Smaller) : null,
    () => prescription.comparePrescriptionDateToDate(birthday, "de naissance du patient", ComparerResult.Greater),
  );
}

/**
 * Goes from presence, to a usable identifier, to the full validation of the prescriber. The
 * identifier is looked at in every mode; the other two steps wait for invoicing.
 */
function checkPrescriber(validator: InputsValidator, { Prescriber, PrescriberId, SecureType }: Prescription): Finding {
  const isInvoicing = validator._isAtLeastForInvoicing();
  if (isInvoicing && isPrescribed(SecureType) && !Prescriber)
    return failure("Prescriber", "Le prescripteur doit être indiqué.", "Prescripteur requis");
  // An empty identifier is accepted at this point, as a missing prescriber is dealt with above.
  // Only one that is filled in but malformed fails.
  if (!Guid.isNullOrEmpty(PrescriberId) && !Guid.isValidGuid(PrescriberId)) {
    return failure("Prescriber", "Le prescripteur doit être connu.", "Prescripteur requis");
  }
  // The prescriber's own details are examined only when the invoice is secured with cards.
  if (!isInvoicing || !isSecuredWithCards(SecureType)) return null;
  return new PrescriberInputsValidator(validator._inputsValidationMode).validate(Prescriber);
}

function askForPreventionQualifier(
  validator: InputsValidator,
  prescription: Prescription,
  callback: ValidateCallback,
): Finding {
  // A qualifier made of spaces counts as missing. Without the prevention flag the qualifier isn't
  // expected, so nothing is asked.
  const isMissing = prescription.PreventionFlag && Strings.isNullOrWhiteSpace(prescription.PreventionQualifier);
  if (!isMissing || prescription.preventionQualifierCodeAsked) return null;
  const [property, title] = ["PreventionQualifier", "Qualifiant non saisi"];
  const problem = "Le code qualifiant le dispositif de prévention AMO/AMC n'a pas été saisi.";
  const request = "Veuillez saisir le code qualifiant le dispositif de prévention AMO/AMC dans la prescription.";
  const question: Question = {
    title,
    message: `${validator._addPrescriptionInfos(problem, prescription)}\n\nAvez-vous cette information ?`,
    buttons: MessageBoxButtons.YesNo,
    defaultButton: MessageBoxDefaultButton.Button3,
    answers: {
      // Yes means that the user has the code, so validation fails on that field for it to be typed
      // in. No records that the question was asked and goes on without the code.
      [Yes]: () => callback(failure(property, request, title)),
      [No]: validator._goOnWith(prescription, { preventionQualifierCodeAsked: true }),
    },
  };
  return ask(question, property);
}

export function askForSncfPrescriber(
  validator: InputsValidator,
  prescription: Prescription,
  cancelMode: PrescriptionValidationInputsMode,
  callback: ValidateCallback,
): InputsValidationResult {
  // Success covers both an earlier answer and a prescription that doesn't need the question.
  if (prescription.SncfPrescriberAsked || !prescription.isSncfPrescriberCoverageAskRequired()) return success();
  // The answer and the "asked" flag are stored together: with the answer alone, the guard above
  // would let the question through again.
  const answer = (SncfPrescriber: boolean) =>
    validator._goOnWith(prescription, { SncfPrescriber, SncfPrescriberAsked: true });
  const question: Question = {
    title: "Prescription du Service Médical SNCF ?",
    message: `${validator._addPrescriptionInfos("", prescription)}\n\nLa prescription a-t-elle été établie par le Service Médical SNCF ?`,
    buttons: MessageBoxButtons.YesNoCancel,
    icon: MessageBoxIcon.Question,
    defaultButton: MessageBoxDefaultButton.Button3,
    answers: {
      [Yes]: answer(true),
      [No]: answer(false),
      // The caller chooses the mode the cancellation result is built for, unlike the SMG question,
      // which passes none.
      [Cancel]: () => callback(validator._getCancelValidationResult(cancelMode)),
    },
  };
  return ask(question, "SncfPrescriber");
}

/**
 * Requires the answer without opening a question. False passes, as it means that the user answered
 * no; only null or undefined fails.
 */
export function requireSncfAnswer({ SncfPrescriber }: Prescription): Finding {
  if (SncfPrescriber != null) return null;
  const message = "Veuillez indiquer si la prescription a été établie par le Service Médical SNCF.";
  return failure("SncfPrescriber", message, "Réponse requise");
}
