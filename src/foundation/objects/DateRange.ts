/*
 * Fixes the value type of ValueRange to Date, adding no members.
 */
import { ValueRange } from "./ValueRange.js";

export class DateRange extends ValueRange<Date> {}
