import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { getHourText } from "../../../foundation/dates/DateHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

/** "08h30"; empty for an act without an hour. */
export const passageText = ({ Hour }: TreatmentCare): string => (Dates.isNullOrEmpty(Hour) ? "" : getHourText(Hour));

/** The acts that are given together. An act whose hour is still missing belongs to no passage. */
export function getPassages(treatment: Treatment): TreatmentCare[][] {
  const cares = treatment.getNotDeletedTreatmentCares();
  if (treatment.isRdvCareDurationType()) return [cares];
  return groupBy(cares, passageText).flatMap(({ key, items }) => (key ? [items] : []));
}

/** The dates chosen for a calendar rhythm, the earliest first; none for any other rhythm. */
export function getCalendarDates(treatment: Treatment): Date[] {
  const intervals = notDeleted(treatment.TreatmentIntervals);
  if (intervals[0]?.IntervalType !== CareIntervalType.CalendarDates) return [];
  return orderBy(intervals.flatMap(({ PassingDate }) => (Dates.isNullOrEmpty(PassingDate) ? [] : [PassingDate])));
}
