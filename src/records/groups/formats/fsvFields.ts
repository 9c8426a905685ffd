import { toFsvDateString } from "../../../foundation/dates/formatDate.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import * as Strings from "../../../foundation/texts/Strings.js";

/** What a date field holds when there is no date. */
const noDate = "000000000000";

/**
 * A value as a field of a SESAM-Vitale group. Its type decides the fill: zeros before a number, blanks after a
 * text. Nothing is cut to the width. A missing value is refused, since "null" in a field would be sent as data.
 */
export function getFsvFieldValueString(
  value: number | string | null | undefined,
  width?: number,
  expressedInHundredths = false,
  emptyIfZero = false,
): string {
  if (width === 0) throw new ArgumentException("La taille ne peut pas être égale à 0");
  if (typeof value === "string") return value.trim().padEnd(width ?? 0);
  if (emptyIfZero && value === 0) return "";
  // The sign is judged after rounding: a difference of equal amounts can be a hair below zero.
  const written = typeof value === "number" && expressedInHundredths ? Math.round(value * 100) : value;
  if (typeof written !== "number" || !Number.isFinite(written) || written < 0) {
    throw new ArgumentException(`La valeur « ${value} » ne peut pas être écrite dans un champ SESAM-Vitale.`);
  }
  return String(written).padStart(width ?? 0, "0");
}

/** The number in a field. Amounts that are zero may be left blank. */
export function toNumber(field: string | null | undefined, expressedInHundredths = false): number {
  const value = Number(field ?? "");
  return expressedInHundredths ? value / 100 : value;
}

/** The day as a field; a text is a birth date ("dd/MM/yyyy"). With `acceptNull`, no date gives an empty field. */
export function toFsvDate(date: Date | string | null | undefined, acceptNull = false): string {
  if (date == null) return acceptNull ? "" : noDate;
  return date === "" ? "" : toFsvDateString(date);
}

/** The local date in a field. Only a field of full length has a time. */
export function fsvDateToDate(field: string, acceptNullDate?: false): Date;
export function fsvDateToDate(field: string | null | undefined, acceptNullDate: boolean): Date | null;
export function fsvDateToDate(field: string | null | undefined, acceptNullDate = false): Date | null {
  const text = field ?? "";
  if (acceptNullDate && (text === noDate || !text.trim())) return null;
  const read = (start: number, end: number) => Number.parseInt(text.slice(start, end), 10);
  const hasTime = text.length === 12 || text.length === 13;
  return new Date(read(0, 4), read(4, 6) - 1, read(6, 8), hasTime ? read(8, 10) : 0, hasTime ? read(10, 12) : 0);
}

/** A birth date stays a text, because it may be no real date: cards hold lunar months and unknown days. */
export const fsvDateToDatePatient = (field: string): string =>
  `${field.slice(6, 8)}/${field.slice(4, 6)}/${field.slice(0, 4)}`;

/** The number by which the groups of one invoice line refer to each other. */
export const getPrestationNumber = (line: number | { readonly LineNumber?: number | null }): string =>
  getFsvFieldValueString(typeof line === "number" ? line : line.LineNumber, 4);

/** A professional's invoicing number as users read it: "75 6 12345 1". */
export const formatInvoicingNumber = (invoicingNumber: string | null | undefined): string =>
  Strings.formattedInvoicingNumber(invoicingNumber ?? "");

/** A field that a record may lack. `None` (-1) of a card's codes is no value either. */
export const toOptionalField = (value: number | string | null | undefined, width?: number): string =>
  value == null || value === -1 ? "" : getFsvFieldValueString(value, width);
