import * as Dates from "../../../foundation/dates/Dates.js";
import { max, min, sum } from "../../../foundation/lists/ordering.js";
import { DateRange } from "../../../foundation/objects/DateRange.js";
import type { InvoicableRdvPeriodInfo } from "./InvoicableRdvPeriodInfo.js";

/** The server leaves out a state that no appointment is in. */
export type Period = InvoicableRdvPeriodInfo | null | undefined;

export const countRdvs = (periods: readonly Period[]): number => sum(periods, (period) => period?.RdvCount);

/** From the first appointment of the periods to the last. One period without an end leaves the range open. */
export function spanOf(periods: readonly Period[]): DateRange {
  const counted = periods.filter((period) => period?.RdvCount);
  const begins = counted.map((period) => period?.PeriodBegin).filter((date) => !Dates.isNullOrEmpty(date));
  const ends = counted.map((period) => period?.PeriodEnd);
  return new DateRange(min(begins), ends.some(Dates.isNullOrEmpty) ? null : max(ends));
}
