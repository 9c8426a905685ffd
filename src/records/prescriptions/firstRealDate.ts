import * as Dates from "../../foundation/dates/Dates.js";
import { dateNow } from "../../foundation/objects/Values.js";

/** The first of the dates that is neither missing nor empty, or else today. */
export const firstRealDate = (...dates: readonly (Date | null | undefined)[]): Date =>
  dates.find((date) => !Dates.isNullOrEmpty(date)) ?? dateNow();
