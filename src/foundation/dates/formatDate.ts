import { twoDigits } from "../texts/padding.js";
import { datePart, isEmptyDate } from "./arithmetic.js";
import { getAbbreviatedDayLabel, getDayLabel, getMonthLabel } from "./labels.js";

type Writer = (date: Date) => string | number;

const padded =
  (read: (date: Date) => number): Writer =>
  (date) =>
    twoDigits(read(date));

const dialHours = (date: Date) => (date.getHours() > 12 ? date.getHours() - 12 : date.getHours());

const writers: Readonly<Record<string, Writer>> = {
  d: (date) => date.getDate(),
  dd: padded((date) => date.getDate()),
  ddd: getAbbreviatedDayLabel,
  dddd: getDayLabel,
  MM: padded((date) => date.getMonth() + 1),
  MMM: getMonthLabel,
  yy: (date) => String(date.getFullYear()).slice(-2),
  yyyy: (date) => date.getFullYear(),
  H: (date) => date.getHours(),
  HH: padded((date) => date.getHours()),
  h: dialHours,
  hh: padded(dialHours),
  m: (date) => date.getMinutes(),
  mm: padded((date) => date.getMinutes()),
  s: (date) => date.getSeconds(),
  ss: padded((date) => date.getSeconds()),
};

/** What the parts of the empty day become. Fields of fixed width keep their place as blanks. */
const blanks: Readonly<Record<string, string>> = {
  d: "",
  dd: "  ",
  ddd: "",
  dddd: "",
  MM: "  ",
  MMM: "",
  yy: "  ",
  yyyy: "    ",
};

/** A text between quotes, or a token; a single "M" or "y" is plain text. */
const pieces = /'([^']*)'?|d{1,4}|MMM?|yyyy|yy|HH?|hh?|mm?|ss?/g;

/** Writes a date through a mask such as "dd/MM/yyyy' à 'HH'h'mm". */
export function formatDate(date: Date, mask: string): string {
  const isEmptyDay = isEmptyDate(datePart(date));
  return mask.replaceAll("''", "").replace(pieces, (token, quoted?: string) => {
    const blank = isEmptyDay ? blanks[token] : undefined;
    return quoted ?? blank ?? String(writers[token]?.(date));
  });
}

/** The day in SESAM-Vitale groups. The text of a birth date ("dd/MM/yyyy") moves as it stands, because it may be no real date. */
export const toFsvDateString = (day: Date | string): string =>
  typeof day === "string"
    ? `${day.slice(6, 10)}${day.slice(3, 5)}${day.slice(0, 2)}0000`
    : formatDate(day, "yyyyMMdd0000");

export const toFsvDateTimeString = (date: Date): string => formatDate(date, "yyyyMMddHHmm");

export const toOui = (value: boolean): string => (value ? "Oui" : "");

export const toOuiNon = (value: boolean): string => (value ? "Oui" : "Non");
