/*
 * Words the tooltip for a prescriber from a name and two phone numbers, and gives nothing when the
 * name is missing.
 */
import * as Strings from "../../../foundation/texts/Strings.js";

type Text = string | null | undefined;

/**
 * An empty result of the formatting also reads "inconnu", not just null.
 */
const phoneText = (number: Text): string => Strings.formatPhone(number) || "inconnu";

/** The tooltip of a prescriber. */
export const getDescriptionInfo = (fullName: Text, phoneNumber: Text, cellNumber: Text): string =>
  fullName ? `Dr ${fullName} (N° mobile: ${phoneText(cellNumber)} - N° fixe: ${phoneText(phoneNumber)})` : "";
