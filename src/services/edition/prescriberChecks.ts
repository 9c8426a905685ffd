/*
 * Looks for what is wrong or lacking in a prescriber's entries before invoicing. Each check
 * returns null when it has no objection, or else a field name, a message and a title, and the
 * chain of ?? stops at the first problem, so the user corrects one thing at a time. The order
 * counts: the practice mode is compared with the invoicing number only once that number has the
 * required length and is made of digits. Nothing is shown or changed here; the caller displays the
 * problem, or the box that asks about a missing invoicing number.
 */
import { CategoryCodeHelper } from "../../codes/people/professionals/CategoryCodeHelper.js";
import { LuhnNumberSize } from "../../codes/people/professionals/LuhnNumberSize.js";
import { PracticeMode, PracticeModeHelper } from "../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { isYes } from "../../foundation/messages/isYes.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { isInteger } from "../../foundation/texts/conversions.js";
import type { InputProblem } from "../../records/core/InputProblem.js";
import type { Prescriber } from "../../records/people/prescribers/Prescriber.js";

const { RppsNumberSize, InvoicingNumberSize } = LuhnNumberSize;
const { None, Liberal, Salaried, Volunteer } = PracticeMode;

/** The first thing that keeps a prescriber out of an electronic invoice. The keys of the numbers aren't checked. */
export const findSesamVitaleProblem = (prescriber: Prescriber): InputProblem | null =>
  checkRppsNumber(prescriber) ??
  checkInvoicingNumber(prescriber) ??
  checkPracticeMode(prescriber) ??
  checkSpeciality(prescriber) ??
  checkStructureNumber(prescriber);

/**
 * Ends the messages about both numbers. Removing the digits is a real way out, because an empty
 * number passes both checks.
 */
const orNoDigits = "ou enlevez tous les chiffres saisis.";

function checkRppsNumber({ RppsNumber: number }: Prescriber): InputProblem | null {
  if (!number) return null;
  if (number.length < RppsNumberSize) {
    const message = `Le n° RPPS est incomplet.\n\nVeuillez saisir les ${RppsNumberSize} chiffres ${orNoDigits}`;
    return ["RppsNumber", message, "N° RPPS incomplet"];
  }
  // At full length only the number made entirely of zeros is refused; another one ends the check
  // without a problem.
  if (number !== "0".repeat(RppsNumberSize)) return null;
  const message = `Le n° RPPS saisi « ${number} » est interdit.\n\nVeuillez saisir un n° RPPS correct ${orNoDigits}`;
  return ["RppsNumber", message, "N° RPPS interdit"];
}

function checkInvoicingNumber({ InvoicingNumber: number }: Prescriber): InputProblem | null {
  if (!number) return null;
  // Fixes the field name for the three refusals below and puts a blank line between the sentences.
  const problem = (title: string, ...lines: string[]): InputProblem => ["InvoicingNumber", lines.join("\n\n"), title];
  if (number.length < InvoicingNumberSize) {
    return problem(
      "Identifiant incomplet",
      "L'identifiant  de facturation du prescripteur est incomplet.",
      `Veuillez saisir les ${InvoicingNumberSize} chiffres ${orNoDigits}`,
    );
  }
  if (number === "0".repeat(InvoicingNumberSize)) {
    return problem(
      "Identifiant interdit",
      `L'identifiant de facturation du prescripteur « ${number} » est interdit.`,
      `Veuillez saisir un identifiant correct ${orNoDigits}`,
    );
  }
  // Success here ends the check, so the row of zeros has to be refused before this line. What is
  // left has the length but isn't an integer, for example because it contains a letter.
  if (isInteger(number)) return null;
  return problem(
    "Identifiant incorrect",
    "L'identifiant de facturation saisi semble être un numéro ADELI et non un n° d'identification de facturation.",
    "L'identifiant de facturation est composé uniquement de chiffres.",
    `Veuillez saisir un identifiant comportant obligatoirement ${InvoicingNumberSize} chiffres.`,
  );
}

/** They prescribe under the number of their establishment. */
const isEmployed = (mode: PracticeMode) => mode === Salaried || mode === Volunteer;

function checkPracticeMode({ PracticeMode: mode, InvoicingNumber: number }: Prescriber): InputProblem | null {
  // A mode that was never filled in counts as None, and is required even without an invoicing
  // number.
  if ((mode ?? None) === None) {
    return ["PracticeMode", "Veuillez sélectionner le mode d'exercice du prescripteur.", "Mode d'exercice requis"];
  }
  if (!number) return null;
  const isEstablishment = CategoryCodeHelper.isHealthCenter(number);
  // The kind of number decides which modes fit. An establishment's number accepts every mode but
  // Liberal, while another number refuses Salaried and Volunteer. So Salaried passes with a
  // hospital's number and is refused with a private practice's, and Liberal is the reverse. None
  // never gets this far.
  if (isEstablishment ? mode !== Liberal : !isEmployed(mode)) return null;
  const owner = isEstablishment ? "d'un établissement (hôpital, clinique...)" : "correspondant à une activité libérale";
  const message =
    `Le mode d'exercice « ${PracticeModeHelper.toText(mode)} » est incompatible avec un identifiant de facturation ${owner}.` +
    "\n\nVeuillez sélectionner un autre mode d'exercice ou saisir un autre identifiant.";
  return ["PracticeMode", message, "Mode d'exercice incohérent"];
}

/** An establishment's number doesn't tell the speciality. */
function checkSpeciality({ PracticeMode: mode, SpecialityCode: speciality }: Prescriber): InputProblem | null {
  // Only Salaried and Volunteer require a speciality, and an undefined one counts as None. In the
  // other modes its absence is accepted, and the message merely advises it for Liberal.
  if (!isEmployed(mode) || (speciality ?? SpecialityCode.None) !== SpecialityCode.None) return null;
  const [modeText, liberalText] = [PracticeModeHelper.toText(mode), PracticeModeHelper.toText(Liberal)];
  const message =
    `La saisie de la spécialité du prescripteur est obligatoire pour le mode d'exercice « ${modeText} » et conseillé pour le mode « ${liberalText} ».` +
    `\n\nVeuillez sélectionner la spécialité du prescripteur ${modeText}.`;
  return ["SpecialityCode", message, "Spécialité requise"];
}

function checkStructureNumber({ StructureNumber: number }: Prescriber): InputProblem | null {
  // An absent number is tested as an empty text, which passes. Up to 14 unaccented capitals,
  // digits and spaces are accepted: "AB 12" passes, while "ab 12" or 15 digits are refused.
  if (/^[A-Z\d ]{0,14}$/.test(number ?? "")) return null;
  const message = "L'identifiant doit être composé que de chiffres, de lettres majuscules et d'espaces";
  return ["StructureNumber", message, "Identifiant de la structure"];
}

/** The number is only needed to invoice, so the user may save now and look for it later. */
export function missingInvoicingNumberQuestion(
  { RppsNumber }: Prescriber,
  onAnswer: (continues: boolean) => void,
): MessageBoxInfo {
  // Builds the box without showing it. The sentence about the RPPS number appears only when one
  // was entered, for a user who might think that it is enough.
  const message =
    `L'identifiant de facturation à ${InvoicingNumberSize} chiffres du prescripteur est nécessaire pour établir une facture SESAM-Vitale.` +
    (RppsNumber ? "\n\nLe n° RPPS n'est pas suffisant." : "") +
    "\n\nSi l'identifiant de facturation n'est pas indiqué sur la prescription, vous pouvez l'obtenir :" +
    "\n  - soit auprès du secrétariat du prescripteur" +
    "\n  - soit auprès de votre CPAM" +
    "\n\nQue désirez-vous faire ?";
  // The default is the second button, "Corriger", so that saving without the number takes a
  // deliberate choice. The callback turns the answer into a boolean, which keeps dialog results
  // out of the caller.
  return new MessageBoxInfo(
    message,
    "Identifiant de facturation requis",
    [
      { buttonText: "Continuer l'enregistrement", dialogResult: DialogResult.Yes },
      { buttonText: "Corriger", dialogResult: DialogResult.No },
    ],
    MessageBoxIcon.Warning,
    (answer) => onAnswer(isYes(answer)),
    MessageBoxDefaultButton.Button2,
  );
}
