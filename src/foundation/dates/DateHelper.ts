import { formatDate } from "./formatDate.js";

/** A time of day as users read it: "08h05". */
export const getHourText = (date: Date): string => formatDate(date, "HH'h'mm");

/** Whether no date comes before the one that it follows in the list. */
export const areConsecutives = (dates: readonly Date[]): boolean =>
  dates.every((date, i) => date >= (dates[i - 1] ?? date));
