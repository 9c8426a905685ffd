const changed = (date: Date, change: (copy: Date) => void): Date => {
  const copy = new Date(date);
  change(copy);
  return copy;
};

export const addDays = (date: Date, days: number): Date => changed(date, (copy) => copy.setDate(copy.getDate() + days));

/** The number of days of a month, where January is 0. */
export const daysInMonth = (year: number, month: number): number => new Date(year, month + 1, 0).getDate();

/** Keeps the day of the month where the new month has it, and else takes the month's last day. */
export function addMonths(date: Date, months: number): Date {
  const month = date.getMonth() + months;
  const day = Math.min(date.getDate(), daysInMonth(date.getFullYear(), month));
  return changed(date, (copy) => copy.setMonth(month, day));
}

export const addYears = (date: Date, years: number): Date => addMonths(date, 12 * years);

export const addHours = (date: Date, hours: number): Date =>
  changed(date, (copy) => copy.setHours(copy.getHours() + hours));

export const addMinutes = (date: Date, minutes: number): Date =>
  changed(date, (copy) => copy.setMinutes(copy.getMinutes() + minutes));

export const addSeconds = (date: Date, seconds: number): Date =>
  changed(date, (copy) => copy.setSeconds(copy.getSeconds() + seconds));

export const addMilliseconds = (date: Date, milliseconds: number): Date =>
  changed(date, (copy) => copy.setMilliseconds(copy.getMilliseconds() + milliseconds));

/** Gives the date itself, not a copy, the time of day of another. */
export function setNewTime(date: Date, time: Date): void {
  date.setHours(time.getHours(), time.getMinutes(), time.getSeconds(), time.getMilliseconds());
}

/** The same day at midnight. */
export const datePart = (date: Date): Date => changed(date, (copy) => copy.setHours(0, 0, 0, 0));

/** The last millisecond of the same day. */
export const endOfDay = (date: Date): Date => changed(date, (copy) => copy.setHours(23, 59, 59, 999));

/** Stands for a missing date in records and on the server. */
export const emptyDate = (): Date => new Date(1899, 11, 31);

export const isEmptyDate = (date: Date): boolean => date.getTime() === emptyDate().getTime();

/** The time of day on the day of the empty date, so that times compare whatever their days. */
export const toTime = (date: Date): Date => changed(emptyDate(), (time) => setNewTime(time, date));

export const equalsDatePart = (date: Date, other: Date | null | undefined): boolean =>
  other != null && datePart(date).getTime() === datePart(other).getTime();
