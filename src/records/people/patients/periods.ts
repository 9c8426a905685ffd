import type { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { DateRange } from "../../../foundation/objects/DateRange.js";
import type { Patient } from "./Patient.js";
import type { PatientPeriod } from "./PatientPeriod.js";

/** The periods of a type that share a day with the range, the earliest first. A missing bound is open. */
export function getDateRangePatientPeriods(
  this: Patient,
  type: ePatientPeriodType,
  start: Date | null | undefined,
  end: Date | null | undefined,
): PatientPeriod[] {
  const range = new DateRange(Dates.getDatePart(start), Dates.getDatePart(end));
  const periods = (this.PatientPeriods ?? []).filter(
    (period) =>
      period.PatientPeriodType === type && (range.isInRange(period.toDateRange()) || period.isInPeriod(range)),
  );
  return orderBy(periods, (period) => period.StartDate);
}
