import { fromParisTime } from "../../platform/timeZones.js";
import { isEmptyDate } from "../dates/arithmetic.js";
import { clientJsonDateToDate, jsonToDate, toAnyDate } from "../dates/serverDates.js";

/** A time of day ("08:30" or "08:30:00") travels as that time on the first day of the calendar. */
function withDay(text: string): string {
  if (!/^\d\d:\d\d(:\d\d)?$/.test(text)) return text;
  return `0001-01-01T${text.length === 5 ? `${text}:00` : text}`;
}

/** The date of a time of day, or of a full date and time; null for any other text. */
export const convertTimeStampFormatToDate = (text: string | null | undefined): Date | null =>
  text == null ? null : clientJsonDateToDate(withDay(text));

/** What a received text stands for: a date wherever it reads as one, whatever the property's name. */
export function decodeText(name: string, text: string): string | Date {
  const date = toAnyDate(name === "Hour" ? withDay(text) : text);
  if (!date) return text;
  // The server notes card reads by the clocks of Paris, and their age is measured by the device's.
  // "/Date(...)/" is an instant already.
  return name === "VitaleReadDate" && !isEmptyDate(date) && !jsonToDate(text) ? fromParisTime(date) : date;
}
