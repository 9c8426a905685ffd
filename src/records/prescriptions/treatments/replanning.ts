/*
 * Decides whether saving a treatment makes the server generate appointments, and whether an edit
 * changes what they are built from. The comparison takes the begin date first, then four plain
 * fields, the passages of the acts, the assessments and lastly the intervals, and it ends at the
 * first difference. The exported functions take the treatment as `this`, so they have to be called
 * as its methods.
 */
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionSavingMode } from "../../../codes/prescriptions/ePrescriptionSavingMode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { type Comparable, isSameValue } from "../../../foundation/objects/comparer.js";
import { groupByPassage, splitByAssessment } from "../cares/careGroups.js";
import type { TreatmentCare } from "../cares/TreatmentCare.js";
import { notDeleted } from "../deletion.js";
import type { Treatment } from "./Treatment.js";
import type { TreatmentInterval } from "./TreatmentInterval.js";

/** Whether saving the treatment makes the server generate appointments. */
export function willGenerateRdvs(this: Treatment): boolean {
  return this.getNotDeletedTreatmentCares().length > 0 && notDeleted(this.TreatmentIntervals).length > 0;
}

/** Whether saving the treatment over the stored one changes what the server builds its appointments from. */
export function isRdvsBuildDatasDifferent(
  this: Treatment,
  existing: Treatment,
  savingMode?: ePrescriptionSavingMode | null,
): boolean {
  // Dates are objects, so a plain `!==` would call two equal days different.
  const differs = (name: keyof Treatment) => !isSameValue(this[name], existing[name]);
  // A duplicate is meant to begin on another day.
  if (savingMode !== ePrescriptionSavingMode.DuplicatePrescription && differs("CareBeginDate")) return true;
  if ((["CareEndDate", "CareDuration", "CareOnPublicHoliday", "IncreaseOnFirstSaturday"] as const).some(differs))
    return true;
  // Acts count only by the keys of their passages: a second act at 08:00 changes nothing, a new
  // passage at 18:00 does. Assessments are matched one by one instead.
  const cares = splitByAssessment(this.TreatmentCares);
  const stored = splitByAssessment(existing.TreatmentCares);
  return (
    differInOrder(groupByPassage(cares.actes), groupByPassage(stored.actes), (a, b) => !isSameValue(a.key, b.key)) ||
    this.modifiySomeExistingRdvBdk(cares.bdks, stored.bdks) ||
    differInOrder(orderedIntervals(this), orderedIntervals(existing), (a, b) => a.isRdvsBuildDatasDifferent(b))
  );
}

/** Whether an assessment was added, removed, or moved to another day or time. */
export function modifiySomeExistingRdvBdk(
  this: Treatment,
  cares: readonly TreatmentCare[] | null | undefined,
  existingCares: readonly TreatmentCare[] | null | undefined,
): boolean {
  if (cares === existingCares) return false;
  // Past this line the lengths agree, so an assessment that was swapped for a new one shows up
  // below as a stored identifier without a match.
  if (!cares || !existingCares || cares.length !== existingCares.length) return true;
  return existingCares.some((existing) => {
    const care = singleOrDefault(cares, null, ({ Id }) => Id === existing.Id);
    if (!care || !isSameValue(care.BDK?.InvoicingDate, existing.BDK?.InvoicingDate)) return true;
    return minutesOf(care) !== minutesOf(existing);
  });
}

/**
 * No hour gives null, which keeps it apart from midnight. Only the time of day counts, not the
 * date that `Hour` carries.
 */
const minutesOf = ({ Hour }: TreatmentCare) => (Hour ? Dates.getMinutesOfTheDay(Hour) : null);

function differInOrder<T>(items: readonly T[], others: readonly T[], differ: (item: T, other: T) => boolean): boolean {
  if (items.length !== others.length) return true;
  return items.some((item, i) => {
    const other = others[i];
    return other === undefined || differ(item, other);
  });
}

/**
 * Both lists are sorted by what sets an interval apart within its type, as they are then compared
 * pair by pair. Without it, Thursday and Monday against Monday and Thursday would pass for a
 * change.
 */
const intervalKey = chooseBy<CareIntervalType, Comparable, [interval: TreatmentInterval]>(
  "KelmEnums.CareIntervalType",
  {
    [CareIntervalType.AllDays]: (interval) => interval.IntervalInDays,
    [CareIntervalType.IntervalInDays]: (interval) => interval.IntervalInDays,
    [CareIntervalType.WeekDays]: (interval) => interval.PassingDayOfWeek,
    [CareIntervalType.CalendarDates]: (interval) => interval.PassingDate,
  },
  "",
);

/** Editing replaces the stored intervals, which stay flagged beside the new ones. */
const orderedIntervals = (treatment: Treatment) =>
  orderBy(notDeleted(treatment.TreatmentIntervals), (interval) => intervalKey(interval.IntervalType, interval));
