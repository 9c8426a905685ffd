import { eAmoCodeComponentLength } from "../../codes/amo/eAmoCodeComponentLength.js";
import { RegimeCode } from "../../codes/amo/RegimeCode.js";
import { toProperCase } from "../../foundation/texts/casing.js";
import { isInteger } from "../../foundation/texts/conversions.js";
import type { Amo } from "./Amo.js";

type Text = string | null | undefined;
type Codes = Pick<Amo, "RegimeCode" | "CaisseCode" | "CentreCode">;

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

const partOf =
  (start: number, length: number) =>
  (amoCode: Text): string =>
    amoCode?.length === amoCodeLength ? amoCode.slice(start, start + length) : "";

export const getRegimeCode = partOf(0, RegimeCodeLength);
export const getCaisseCode = partOf(RegimeCodeLength, CaisseCodeLength);
export const getCentreCode = partOf(centreStart, CentreCodeLength);

/** The three codes as one text; empty without a regime, or for a code that hasn't nine characters. */
export function getAmoCode(amo: Codes | Text, separator?: string): string;
export function getAmoCode(regimeCode: Text, caisseCode: Text, centreCode: Text, separator?: string): string;
export function getAmoCode(first: Codes | Text, ...others: Text[]): string {
  const [codes, separator] = readCodes(first, others);
  const isWrongCode = typeof first === "string" && others.length < 2 && first.length !== amoCodeLength;
  return isWrongCode ? "" : join(codes, separator ?? "");
}

/** "01 751 0001". */
export function getFormattedAmoCode(amo: Codes | Text): string;
export function getFormattedAmoCode(regimeCode: Text, caisseCode: Text, centreCode: Text): string;
export function getFormattedAmoCode(first: Codes | Text, ...others: Text[]): string {
  return join(readCodes(first, others)[0], " ");
}

/** "Cpam De Paris (01 751 0001)", as plain text. An organisation without a name is told by its code. */
export function getAmoDescription(amo: (Codes & Pick<Amo, "Name">) | null | undefined): string;
export function getAmoDescription(name: Text, amoCode: Text): string;
export function getAmoDescription(name: Text, regimeCode: Text, caisseCode: Text, centreCode: Text): string;
export function getAmoDescription(first: (Codes & Pick<Amo, "Name">) | Text, amoCode?: Text, ...others: Text[]) {
  if (first == null) return "";
  return typeof first === "string" ? describe(first, readCodes(amoCode, others)[0]) : describe(first.Name, first);
}

export const getInvoicingAmoInfosText = getAmoDescription;

/** The codes of a record, of one text or of three, and the argument that follows them. */
function readCodes(first: Codes | Text, others: readonly Text[]): [codes: Codes, next: Text] {
  if (first == null) return [{}, null];
  if (typeof first !== "string") return [first, others[0]];
  if (others.length >= 2) return [{ RegimeCode: first, CaisseCode: others[0], CentreCode: others[1] }, others[2]];
  const codes = {
    RegimeCode: getRegimeCode(first),
    CaisseCode: getCaisseCode(first),
    CentreCode: getCentreCode(first),
  };
  return [codes, others[0]];
}

const join = ({ RegimeCode: regime, CaisseCode: caisse, CentreCode: centre }: Codes, separator: string): string =>
  regime == null ? "" : [regime, caisse, formatCentreCode(centre, regime)].join(separator);

function describe(storedName: Text, codes: Codes): string {
  const code = join(codes, "");
  const formattedCode = join(codes, " ");
  // The codification ends some names with the centre, which the full code would repeat.
  const name = toProperCase(storedName?.trim())
    .replace(`(${getCentreCode(code)})`, "")
    .trim();
  if (!name) return formattedCode.trim();
  return !code || name.includes(code) || name.includes(formattedCode) ? name : `${name} (${formattedCode})`;
}
