import { globals } from "../../shared.js";
import { daysInMonth, emptyDate } from "../dates/arithmetic.js";
import { ArgumentException } from "../exceptions/ArgumentException.js";
import { joinString } from "../lists/joins.js";
import { dateNow } from "../objects/Values.js";
import { firstCharUp, toProperCase } from "./casing.js";
import { insertSeparator } from "./padding.js";

type Text = string | null | undefined;

declare const blank: unique symbol;

/** A text that says nothing as the compiler sees it, so that any other is known not to be null. */
export type BlankText = string & { readonly [blank]: true };

export const isNullOrEmpty = (text: Text): text is null | undefined | "" => !text;

/** A rebuild makes a date of a free text that looks like one: what is no text is not blank. */
export const isNullOrWhiteSpace = (text: Text): text is BlankText | null | undefined =>
  text == null || (typeof text === "string" && !text.trim());

/**
 * Reads a birth date ("dd/MM/yyyy" or "dd/MM/yy") as Vitale cards write it. Its day may be above 31 and its month
 * above 12, where the real ones are unknown: they count as the first, so that an age can still be computed.
 */
export function toRealDate(dateText: Text): Date {
  if (!dateText) return emptyDate();
  const [, day, month, year] = /^(\d\d)\/(\d\d)\/(\d{2,4})$/.exec(dateText)?.map(Number) ?? [];
  if (day === undefined || month === undefined || year === undefined) {
    throw new ArgumentException(
      `Impossible de construire une date à partir de "${dateText}". Format attendu : dd/MM/yyyy ou dd/MM/yy (dd peut être > 31 et MM peut être > 12)`,
    );
  }
  const monthIndex = month >= 1 && month <= 12 ? month - 1 : 0;
  return new Date(year, monthIndex, day > daysInMonth(year, monthIndex) ? 1 : day);
}

/** Reads a keyed-in date. A month or a day beyond the last becomes the last. */
export function toDate(dateText: string): Date {
  const fields = readFields(dateText);
  if (!fields) throw new ArgumentException(`Impossible de construire une date à partir de ${dateText}`);
  const month = Math.min(fields.month - 1, 11);
  return new Date(fields.year, month, Math.min(fields.day, daysInMonth(fields.year, month)));
}

/** Whether a keyed-in date exists in the calendar. */
export function isValidDate(dateText: string): boolean {
  const fields = readFields(dateText);
  if (!fields || fields.month < 1 || fields.month > 12) return false;
  return fields.day >= 1 && fields.day <= daysInMonth(fields.year, fields.month - 1);
}

function readFields(dateText: string): { day: number; month: number; year: number } | null {
  const fields = dateText.split("/").map((field) => Number.parseInt(field, 10));
  const [day = 0, month = 0, year = 0] = fields;
  if (fields.length !== 3 || fields.some(Number.isNaN)) return null;
  return { day, month, year: year < 100 ? withCentury(year) : year };
}

/** Two digits mean a year of this century, unless that is more than 49 years ahead. */
const withCentury = (year: number) => (2000 + year > dateNow().getFullYear() + 49 ? 1900 : 2000) + year;

const birthdayForms = { strict: /^(\d\d)\/(\d\d)\/(\d{4})$/, free: /^(\d\d)\/(\d\d)\/(\d{2,4})$/ };

/** The whole text of a birth date, its day, its month and its year. Any given flag, even false, allows a short year. */
export const getArrayResultForBirthDayOrNull = (birthdayText: Text, noStrictYears?: boolean): string[] | null =>
  birthdayForms[noStrictYears === undefined ? "strict" : "free"].exec(birthdayText ?? "");

/** Whether a birth date has its form and no part made of zeros only. Here only a true flag allows a short year. */
export const isBirthdayDateValid = (birthdayText: Text, noStrictYears = false): boolean =>
  birthdayForms[noStrictYears ? "free" : "strict"].test(birthdayText ?? "") &&
  !isBirthdayDateContainsZeros(birthdayText, noStrictYears);

/** Whether the day, the month or the year of a birth date is unknown. */
export const isBirthdayDateContainsZeros = (birthdayText: Text, noStrictYears?: boolean): boolean =>
  getArrayResultForBirthDayOrNull(birthdayText, noStrictYears)?.some((part) => /^0+$/.test(part)) ?? false;

export const formattedInvoicingNumber = (invoicingNumber: string): string =>
  invoicingNumber.length === 9 ? insertSeparator(invoicingNumber, " ", "99 9 99999 9") : invoicingNumber;

export const formattedSSN = (ssn: string): string => insertSeparator(ssn, " ", "9 99 99 99 999 999 99");

/** The number in pairs that no line break parts, whatever separates its digits; one with a country code stays as it is. */
export function formatPhone(phone: Text): string {
  const digits = phone?.replace(/[\s.]/g, "") ?? "";
  if (digits.length > 10) return phone?.trim() ?? "";
  return digits && insertSeparator(digits.padEnd(10), "\u00a0", "99\u00a099\u00a099\u00a099\u00a099");
}

export const getFullName = (lastName: Text, firstName: Text): string =>
  toProperCase(`${lastName ?? ""} ${firstName ?? ""}`).trim();

export const getInitiales = (text: Text): string =>
  isNullOrWhiteSpace(text)
    ? ""
    : text
        .split(" ")
        .map((word) => word.charAt(0).toUpperCase())
        .join(".");

/** Texts of one or two characters are left as they are. */
export function upperFirstAndTrim(text: string): string {
  const trimmed = text.trim();
  return trimmed.length > 2 ? firstCharUp(trimmed) : trimmed;
}

/** A prescriber's practice; without a name, the third character of the invoicing number tells its kind. */
export function getOfficeName(officeName: Text, invoicingNumber: Text): Text {
  if (!isNullOrWhiteSpace(officeName) || isNullOrWhiteSpace(invoicingNumber)) return officeName;
  return invoicingNumber[2] === "0" ? "Établissement" : "Libéral";
}

/** "a, b et c". */
export const joinWithLastElementDifferentSeparator = (texts: readonly string[] | null | undefined): string =>
  joinString(texts ?? [], ", ", " et ");

/** The address of an accountancy page; the fiscal year's number counts only where the year has several. */
export const buildComptaUrl = (
  initials: string,
  year: number,
  fiscalYearNumber: number,
  yearHaveMultipleFiscalYears = false,
): string =>
  globals.KelmConfig.buildUrlFromController(
    `Compta/${initials}/${year}${yearHaveMultipleFiscalYears ? `-${fiscalYearNumber}` : ""}`,
  );

/** The address of an accountancy page without its user and year, as statistics count it. */
export const removeComptaInfosFromUrl = (url: string): string =>
  url.replace(/Compta\/[A-Za-z\d.]{1,6}\/\d{4}(?:-\d)?/, "Compta");

export const escapeForRegex = (text: string): string => text.replace(/[-[\]/{}()*+?.\\^$|]/g, "\\$&");

const entities: Readonly<Record<string, string>> = {
  "&": "&amp;",
  '"': "&quot;",
  "'": "&#39;",
  "<": "&lt;",
  ">": "&gt;",
};

export const htmlEncode = (text: string): string => text.replace(/[&"'<>]/g, (character) => entities[character] ?? "");

export const deletehtmlTag = (text: Text): string => text?.replace(/<\/?[^>]+(?:>|$)/g, "") ?? "";
