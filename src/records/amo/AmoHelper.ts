import { eAmoCodeComponentLength } from "../../codes/amo/eAmoCodeComponentLength.js";
import { RegimeCode } from "../../codes/amo/RegimeCode.js";
import { toProperCase } from "../../foundation/texts/casing.js";
import { isInteger } from "../../foundation/texts/conversions.js";
import type { Amo } from "./Amo.js";

type Text = string | null | undefined;
type Codes = Pick<Amo, "RegimeCode" | "CaisseCode" | "CentreCode">;
type Parts = Record<keyof Codes, string>;

const { RegimeCodeLength, CaisseCodeLength, CentreCodeLength } = eAmoCodeComponentLength;
const centreStart = RegimeCodeLength + CaisseCodeLength;

export const amoCodeLength = centreStart + CentreCodeLength;
export const recipientCodeLength = 3;
export const serverCodeLength = 3;

export const isInputCodeValid = (code: Text, digitLength: number): boolean =>
  code?.length === digitLength && isInteger(code);

/** Some papers give the centre on three digits. The AMPI regime completes it behind, the others in front. */
export function formatCentreCode<T extends Text>(centreCode: T, regimeCode: Text): T | string {
  if (!isInputCodeValid(centreCode, CentreCodeLength - 1)) return centreCode;
  return regimeCode === RegimeCode.Ampi ? `${centreCode}0` : `0${centreCode}`;
}

/** The three codes in a text of any length. The centre takes all the rest, so that a code that is too long is noticed. */
export const cutAmoCode = (amoCode: string): Parts => ({
  RegimeCode: amoCode.slice(0, RegimeCodeLength),
  CaisseCode: amoCode.slice(RegimeCodeLength, centreStart),
  CentreCode: amoCode.slice(centreStart),
});

/** The three codes in a text; null unless it has nine characters. */
export const splitAmoCode = (amoCode: Text): Parts | null =>
  amoCode?.length === amoCodeLength ? cutAmoCode(amoCode) : null;

const partOf =
  (name: keyof Parts) =>
  (amoCode: Text): string =>
    splitAmoCode(amoCode)?.[name] ?? "";

export const getRegimeCode = partOf("RegimeCode");
export const getCaisseCode = partOf("CaisseCode");
export const getCentreCode = partOf("CentreCode");

/** The three codes as one text; empty without a regime. */
export function getAmoCode(amo: Codes | null | undefined, separator?: string): string {
  if (amo?.RegimeCode == null) return "";
  return [amo.RegimeCode, amo.CaisseCode, formatCentreCode(amo.CentreCode, amo.RegimeCode)].join(separator ?? "");
}

/** "01 751 0001". Of a code that hasn't nine characters only the blanks are left. */
export const getFormattedAmoCode = (amoCode: Text): string =>
  amoCode == null ? "" : getAmoCode(splitAmoCode(amoCode) ?? cutAmoCode(""), " ");

/** "Cpam De Paris (01 751 0001)", as plain text. An organisation without a name is told by its code. */
export function getAmoDescription(amo: (Codes & Pick<Amo, "Name">) | null | undefined): string {
  const code = getAmoCode(amo);
  const formattedCode = getAmoCode(amo, " ");
  // The codification ends some names with the centre, which the full code would repeat.
  const name = toProperCase(amo?.Name?.trim())
    .replace(`(${getCentreCode(code)})`, "")
    .trim();
  if (!name) return formattedCode.trim();
  return !code || name.includes(code) || name.includes(formattedCode) ? name : `${name} (${formattedCode})`;
}

export const getInvoicingAmoInfosText = getAmoDescription;
