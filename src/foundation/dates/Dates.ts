import { comparer, isSameValue } from "../objects/comparer.js";
import {
  dateTimeNow,
  defaultDateFormat,
  defaultDateTimeFormat,
  defaultFullDateFormat,
  defaultHourFormat,
  defaultShortDateFormat,
  defaultShortDateFormatWithoutYear,
} from "../objects/Values.js";
import { datePart, isEmptyDate } from "./arithmetic.js";
import { formatDate } from "./formatDate.js";
import { mobileApiDateToDate } from "./serverDates.js";

declare const empty: unique symbol;

/** The empty date as the compiler sees it, so that a date that isn't missing is known not to be null. */
interface EmptyDate extends Date {
  readonly [empty]: true;
}

type OptionalDate = Date | null | undefined;

const dayLength = 86_400_000;

// Missing dates and comparisons.

/** A missing date is null or the empty date. */
export const isNullOrEmpty = (date: OptionalDate): date is EmptyDate | null | undefined =>
  date == null || isEmptyDate(date);

/** A date picker has no bound where its bound is missing or the one that it starts with. */
export const isPickerMinDate = (date: OptionalDate): boolean =>
  isNullOrEmpty(date) || isSameValue(date, new Date(1900, 0, 1));

export const isPickerMaxDate = (date: OptionalDate): boolean =>
  isNullOrEmpty(date) || isSameValue(date, new Date(2099, 11, 31));

export const getDatePart = (date: OptionalDate): Date | null => (date ? datePart(date) : null);

/** Null comes before every date. */
export const compare = (date1: OptionalDate, date2: OptionalDate): number => comparer(date1, date2);

/** The earlier date, or null when either is null. */
export const min = (date1: OptionalDate, date2: OptionalDate): Date | null =>
  (compare(date1, date2) > 0 ? date2 : date1) ?? null;

/** The later date, or the only one. */
export const max = (date1: OptionalDate, date2: OptionalDate): Date | null =>
  (compare(date1, date2) > 0 ? date1 : date2) ?? null;

/** Whether the period holds the date's day. Both bounds belong to it, and a missing one is open; null is in every period. */
export function isBetween(date: OptionalDate, begin: OptionalDate, end: OptionalDate): boolean {
  const [day, firstDay, lastDay] = [getDatePart(date), getDatePart(begin), getDatePart(end)];
  if (!day) return true;
  return (isNullOrEmpty(firstDay) || firstDay <= day) && (isNullOrEmpty(lastDay) || day <= lastDay);
}

/** Whether no period of the first list shares a day with one of the second. */
export function isValidPeriodOverlap<T>(
  itemsToControl: readonly T[],
  baseItems: readonly T[],
  getBegin: (item: T) => OptionalDate,
  getEnd: (item: T) => OptionalDate,
): boolean {
  const hasBoundIn = (item: T, other: T) =>
    [getBegin(item), getEnd(item)].some((bound) => bound && isBetween(bound, getBegin(other), getEnd(other)));
  return !itemsToControl.some((item) => baseItems.some((base) => hasBoundIn(item, base) || hasBoundIn(base, item)));
}

// Calendar counts.

export const isLeapYear = (year: number): boolean => year % 4 === 0 && (year % 100 !== 0 || year % 400 === 0);

export const daysInYear = (year: number): number => (isLeapYear(year) ? 366 : 365);

export const dayOfYear = (date: Date): number => getDays(new Date(date.getFullYear(), 0, 0), date);

export const getMinutesOfTheDay = (date: Date): number => 60 * date.getHours() + date.getMinutes();

/** Changes of the month's number between two dates, whatever their days. */
export const getMonths = (lowerDate: Date, higherDate: Date): number =>
  12 * (higherDate.getFullYear() - lowerDate.getFullYear()) + higherDate.getMonth() - lowerDate.getMonth();

/** Changes of the day; a day on which clocks change counts like any other. */
export const getDays = (lowerDate: Date, higherDate: Date): number => dayNumber(higherDate) - dayNumber(lowerDate);

const dayNumber = (date: Date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / dayLength;

export const getWeeks = (lowerDate: Date, higherDate: Date): number => Math.floor(getDays(lowerDate, higherDate) / 7);

/** In whole years. Who is born on 29 February has their birthday on 1 March of the other years. */
export function getAge(birthday: Date, refDate: Date): number {
  const isBeforeDay = refDate.getDate() < birthday.getDate();
  return Math.floor((getMonths(birthday, refDate) - Number(isBeforeDay)) / 12);
}

/** The age in the unit that suits it: "36 mois", "1 semaine". */
export function getAgeText(birthday: Date, refDate: Date): string {
  const years = getAge(birthday, refDate);
  if (years >= 3) return `${years} ans`;
  const months = getMonths(birthday, refDate);
  if (months > 2) return `${months} mois`;
  const weeks = getWeeks(birthday, refDate);
  if (weeks > 0) return weeks > 1 ? `${weeks} semaines` : "1 semaine";
  const days = getDays(birthday, refDate);
  return days > 1 ? `${days} jours` : `${days} jour`;
}

/** The year of a two-digit one: up to three years ahead of the device's date, and else in the past. */
export function getYearWithCentury(value: number): number {
  const currentYear = new Date().getFullYear();
  const yearInCentury = currentYear % 100;
  return currentYear - yearInCentury + value - (value < yearInCentury + 4 ? 0 : 100);
}

// Texts. A missing date has an empty one.

const writer =
  (mask: string) =>
  (date: OptionalDate): string =>
    isNullOrEmpty(date) ? "" : formatDate(date, mask);

export const getDefaultShortDateText = writer(defaultShortDateFormat);
export const getGridDateText = getDefaultShortDateText;
export const getDefaultDateText = writer(defaultDateFormat);
export const getDefaultDateTimeText = writer(defaultDateTimeFormat);
export const getListDateText = writer("d MMM yyyy");
export const getListDateTimeText = writer("d MMM yyyy à HH:mm");
export const getFullDateText = writer(defaultFullDateFormat);
export const getFullLittleDateTimeText = writer(`${defaultShortDateFormat} à ${defaultHourFormat}`);

/** "05/03 - 20/04/24": the start shows its year only where it differs from the end's. */
export function getUnambiguousPeriodText(start: OptionalDate, end: OptionalDate, separator = " - "): string {
  if (isNullOrEmpty(start) || isNullOrEmpty(end)) return "";
  const isSameYear = start.getFullYear() === end.getFullYear();
  const startMask = isSameYear ? defaultShortDateFormatWithoutYear : defaultShortDateFormat;
  return formatDate(start, startMask) + separator + formatDate(end, defaultShortDateFormat);
}

const monthNames = "Janvier Février Mars Avril Mai Juin Juillet Aout Septembre Octobre Novembre Décembre".split(" ");
const shortMonthNames = "Jan. Fév. Mars Avr. Mai Juin Juil. Aout Sep. Oct. Nov. Déc.".split(" ");

/** January first, in a list of its own. */
export const getMonthsList = (short = false): string[] => [...(short ? shortMonthNames : monthNames)];

/** The name of a month, where January is 1. */
export const getMonthNameByNumber = (month: number, short = false): string => getMonthsList(short)[month - 1] ?? "";

// Times and conversions.

/** Changes the date itself. */
export function setToEndOfDayHours(date: OptionalDate): void {
  date?.setHours(23, 59, 59, 59);
}

/** A date whose local fields show the current universal time. */
export function getDateNowUtc(): Date {
  const now = new Date();
  return new Date(now.getTime() + now.getTimezoneOffset() * 60_000);
}

/** The time between two dates: its hours and minutes as a clock shows them, and its whole length in minutes. */
export function getInterval(
  begin: OptionalDate,
  end: OptionalDate,
): { hours: number; minutes: number; totalMinutes: number } | null {
  if (isNullOrEmpty(begin) || isNullOrEmpty(end)) return null;
  const totalMinutes = (end.getTime() - begin.getTime()) / 60_000;
  return { hours: Math.trunc(totalMinutes / 60) % 24, minutes: Math.trunc(totalMinutes) % 60, totalMinutes };
}

/** Texts as the host passes them: a day, or an instant with its zone. */
export const getDatesFromStringArray = (texts: readonly string[]): Date[] =>
  texts.map((text) => mobileApiDateToDate(text) ?? new Date(text));

type Timer = ReturnType<typeof setInterval>;

/**
 * Calls back every second with what is left until the date, and ends at zero. The timer, which stops the countdown
 * earlier, is both the result and the last argument; for a past date there is none.
 */
export function createCountdownFromNow(
  limitDate: Date,
  callback: (days: number, hours: number, minutes: number, seconds: number, timer: Timer) => void,
): Timer | null {
  let left = limitDate.getTime() - dateTimeNow().getTime();
  if (left < 0) return null;
  const timer = setInterval(() => {
    left = Math.max(left - 1000, 0);
    const seconds = Math.floor(left / 1000);
    if (!seconds) clearInterval(timer);
    const minutes = Math.floor(seconds / 60);
    const hours = Math.floor(minutes / 60);
    callback(Math.floor(hours / 24), hours % 24, minutes % 60, seconds % 60, timer);
  }, 1000);
  return timer;
}
