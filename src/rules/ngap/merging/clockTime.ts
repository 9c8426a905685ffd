import { addMinutes, emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";

// The user answers about hours and minutes: the day and the seconds of an appointment don't count.

export const toClockTime = (date: Date): Date => addMinutes(emptyDate(), Dates.getMinutesOfTheDay(date));

export const isSameClockTime = (date: Date, other: Date): boolean =>
  Dates.getMinutesOfTheDay(date) === Dates.getMinutesOfTheDay(other);
