import { globals } from "../../shared.js";
import { emptyDate } from "./arithmetic.js";

/**
 * Dates arrive as texts in five forms. Each decoder reads one of them and gives null for any other text: a
 * comment that merely begins with a date must stay a comment. Years below 100 mean 19xx.
 */
const decoder =
  (form: RegExp, toDate: (fields: readonly string[]) => Date) =>
  (text: string): Date | null => {
    const match = form.exec(text);
    return match && toDate(match.slice(1));
  };

function toLocalDate(fields: readonly (string | undefined)[]): Date {
  // A reply holds thousands of dates, so the fields are read without a list of numbers in between.
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, ms = 0] = fields;
  return new Date(
    Number(year),
    Number(month) - 1,
    Number(day),
    Number(hour),
    Number(minute),
    Number(second),
    Number(ms),
  );
}

/** "/DtoS(2013-06-13)/"; a year below 1900 stands for a missing date. */
export const dtosToDate = decoder(/^\/DtoS\((\d+)-(\d+)-(\d+).*\)\/$/, (fields) =>
  Number(fields[0]) < 1900 ? emptyDate() : toLocalDate(fields),
);

/** "/TtoS(2013-06-13-01-40-25-120)/", where the milliseconds may be missing. */
export const ttosToDate = decoder(/^\/TtoS\((\d+)-(\d+)-(\d+)-(\d+)-(\d+)-(\d+)(?:-(\d+))?.*\)\/$/, toLocalDate);

/** "/Date(1371087625120)/", the only form that is an instant and no local time. */
export const jsonToDate = decoder(/^\/Date\(([-+]?\d+).*\)\/$/, ([instant]) => new Date(Number(instant)));

const isoToLocalDate = decoder(
  /^(\d{4})-(\d\d)-(\d\d)T(\d\d):(\d\d):(\d\d)(?:\.(\d+))?(?:Z|[-+]\d\d:?\d\d)?$/,
  (fields) => toLocalDate([...fields.slice(0, 6), fields[6]?.padEnd(3, "0").slice(0, 3)]),
);

/** Midnight of the empty date as UTC. Clocks kept the sun's time then, which is seconds off any time that is entered. */
const emptyDateInUtc = /^1899-12-(30T[12]\d|31T0[0-4]):\d\d:(?!00)\d\d(\.0+)?Z$/;

/** What the engine itself writes for the empty date, here or on a phone in another part of France. */
const isEmptyDateText = (text: string): boolean =>
  text.startsWith("1899") && (emptyDateInUtc.test(text) || text.startsWith(emptyDate().toISOString().slice(0, 19)));

/** "2013-06-13T01:40:25.12Z". It is local time whatever its zone says: peers write "Z" behind local times. */
export function clientJsonDateToDate(text: string): Date | null {
  const date = isoToLocalDate(text);
  return date && isEmptyDateText(text) ? emptyDate() : date;
}

/** "2013-06-13", which only phones receive. */
export const mobileApiDateToDate = decoder(/^(\d{4})-(\d\d)-(\d\d)$/, toLocalDate);

/** The date that a text of the server or the host stands for, or null when it is no date. */
export const toAnyDate = (text: string): Date | null =>
  dtosToDate(text) ??
  ttosToDate(text) ??
  jsonToDate(text) ??
  clientJsonDateToDate(text) ??
  (globals.KelmConfig.isInHtml ? null : mobileApiDateToDate(text));
