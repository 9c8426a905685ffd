import { showAndCallback } from "../messages/MessageBox.js";
import * as Strings from "../texts/Strings.js";

/**
 * Checks the keys of French health identifiers. The invoicing, ADELI and work-accident numbers have 9 characters
 * and the RPPS number 11, of which the last is a Luhn key; the social security number has 15 with a key modulo 97.
 */

type Text = string | null | undefined;

export const socialSecurityNumberSize = 15;
export const socialSecurityNumberKeySize = 2;
export const socialSecurityNumberWithoutKeySize = socialSecurityNumberSize - socialSecurityNumberKeySize;

/** Why the last refused number failed. Read it right after the check: a number that passes leaves it as it is. */
export let lastCheckLuhnMessage = "";

export const checkInvoicingNumberLength = (number: Text): boolean => number?.length === 9;
export const checkADELINumberLength = checkInvoicingNumberLength;
export const checkPrescriberRPPSNumberLength = (number: Text): boolean => number?.length === 11;

/** Zeros alone have a valid key, but they are nobody's number. */
export const checkInvoicingNumber = (number: Text): boolean => number !== "000000000" && checkLuhn(number, 9);
export const checkADELINumber = checkInvoicingNumber;
export const checkPrescripteurRPPSNumber = (number: Text): boolean => number !== "00000000000" && checkLuhn(number, 11);

/** The numbers of test cards begin with 99 or 00, where others have their department. */
export const isTestNumber = (number: Text): boolean => /^(99|00)/.test(number ?? "");

export function checkWorkAccidentNumber(number: Text): boolean {
  if (number?.length === 9) return checkAlgoLuhn(number, 9, " d'AT/MP");
  lastCheckLuhnMessage = "La longueur du numéro d'AT doit être de 9 caractères.";
  return false;
}

/** The check for numbers that hold no letters. */
export const checkAlgoLuhn = (number: Text, length: number, numberType?: string): boolean =>
  checkLuhn(number, length, numberType, digits);

const digits = "0123456789";
/** SESAM-Vitale counts the letters A to I as 1 to 9. */
const digitsAndLetters = `${digits}ABCDEFGHI`;
const numberTypes: Readonly<Record<number, string>> = { 9: " d'identification", 11: " RPPS" };

function checkLuhn(number: Text, length: number, numberType = numberTypes[length] ?? "", characters?: string): boolean {
  const problem = findLuhnProblem(number, length, characters);
  if (problem) lastCheckLuhnMessage = `Le numéro${numberType} ${problem}`;
  return !problem;
}

function findLuhnProblem(number: Text, length: number, characters?: string): string | null {
  if (number == null) return "n'à pas été saisi.";
  if (number.length !== length) return `saisi doit comporter ${length} caractères.`;
  const isKeyRight = digits.indexOf(number.slice(-1)) === computeLuhnKey(number.slice(0, -1), characters);
  return isKeyRight ? null : "saisi ne correspond pas à la clé.";
}

/** The key of a number that is still without it; not a number when a character is none of those allowed. */
export function computeLuhnKey(body: string, characters = digitsAndLetters): number {
  let total = 0;
  for (let i = 0; i < body.length; i++) {
    const position = characters.indexOf(body.charAt(body.length - 1 - i));
    const value = position > 9 ? position - 9 : position;
    if (value < 0) return Number.NaN;
    const product = i % 2 ? value : 2 * value;
    total += product > 9 ? product - 9 : product;
  }
  return (10 - (total % 10)) % 10;
}

/** Only digits may stand in the number, but for the departments of Corsica, 2A and 2B. */
export function checkSocialSecurityNumber(number: Text): boolean {
  if (!number || !/^\d{15}$/.test(toDigits(number))) return false;
  return Number(number.slice(socialSecurityNumberWithoutKeySize)) === computeSocialSecurityNumberKey(number);
}

export const computeSocialSecurityNumberKey = (number: string): number =>
  97 - (Number(toDigits(number).slice(0, socialSecurityNumberWithoutKeySize)) % 97);

const toDigits = (number: string): string =>
  number.replace(/^(?<start>.{5})2A/i, "$<start>19").replace(/^(?<start>.{5})2B/i, "$<start>18");

/** Tells the user about an incomplete number. A blank one is accepted, and the key isn't checked. */
export function checkPrescripteurRPPSNumLengthWithMessage(rpps: Text): boolean {
  if (Strings.isNullOrWhiteSpace(rpps) || checkPrescriberRPPSNumberLength(rpps)) return true;
  showAndCallback(
    "Le numéro RPPS que vous avez saisi est incomplet.\n\n" +
      "Vous devrez saisir le n° complet pour que celui-ci soit intégré à vos factures.",
    "N° RPPS incomplet",
  );
  return false;
}

/** The same for the invoicing number, which the user may key in with digits only. */
export function checkPrescripteurIdentifiantNumLengthWithMessage(number: Text, withoutMessage = false): boolean {
  if (Strings.isNullOrWhiteSpace(number) || /^\d{9}$/.test(number)) return true;
  if (withoutMessage) return false;
  const problem = checkInvoicingNumberLength(number) ? "invalide" : "incomplet";
  showAndCallback(
    `Le numéro d'identification que vous avez saisi est ${problem}.\n\n` +
      "Vous devrez saisir le n° complet pour télétransmettre vos factures.",
    `N° d'identification ${problem}`,
  );
  return false;
}
