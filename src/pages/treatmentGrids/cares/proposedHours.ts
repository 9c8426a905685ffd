/*
 * Turns the hours of treatments into a short list of times of day to propose for a care. The hours
 * of a prescription's other treatments are split act by act, regrouped into passages and described
 * as proposed hours. The caller can join these with hours from elsewhere and hand them all to the
 * choice, which keeps one per time of day, cuts the list by rank and puts the rest in the order of
 * the day. Ranks are arrays of numbers compared from the left, where the smaller number wins.
 */
import { datePart, emptyDate, toTime } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { compareKeys } from "../../../foundation/lists/compareKeys.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { SeparedTreatmentProposedHour } from "../../../records/prescriptions/treatments/SeparedTreatmentProposedHour.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentProposedHour } from "../../../records/prescriptions/treatments/TreatmentProposedHour.js";

/** What follows the begin date comes before what is over, and on each side the nearest first. */
const distance = ({ DifferenceInDays: days }: TreatmentProposedHour) => [Number(days < 0), Math.abs(days)];

/**
 * False becomes 0 and so ranks first: an hour of the current prescription, then one whose
 * treatment is not over, then the distance. With both flags set and a DifferenceInDays of 3 the
 * key is [0, 0, 0, 3]; with neither and -10 it is [1, 1, 1, 10].
 */
const merit = (hour: TreatmentProposedHour) => [
  Number(!hour.CurrentPrescription),
  Number(!hour.FutureTreatment),
  ...distance(hour),
];

/**
 * A number, because two Date objects for the same time are not equal as keys.
 */
const timeOf = ({ Hour }: TreatmentProposedHour) => Hour && toTime(Hour).getTime();

const getClosestProposedHour = (hours: readonly TreatmentProposedHour[]) => orderBy(hours, distance, compareKeys)[0];

const bestFirst = (hours: readonly TreatmentProposedHour[]) => orderBy(hours, merit, compareKeys);

/** The best hour of each time of day, and of these the best few, in the order of the day. */
export function chooseProposedHours(hours: readonly TreatmentProposedHour[], count: number): TreatmentProposedHour[] {
  // Hours without a time drop out first, so that every key of the grouping below is a real time.
  const timed = hours.filter(({ Hour }) => Hour);
  const onePerTime = groupBy(timed, timeOf).flatMap(({ items }) => bestOfTime(items) ?? []);
  // The cut must come before the sort by time. The other way round, the earliest hours would stay
  // instead of the best.
  return orderBy(bestFirst(onePerTime).slice(0, count), timeOf);
}

/**
 * An hour of the current prescription wins over any other at the same time, however near that one
 * is. Without one, only the distance decides. An empty list gives undefined, which the caller
 * drops.
 */
function bestOfTime(hours: readonly TreatmentProposedHour[]): TreatmentProposedHour | undefined {
  const own = hours.filter((hour) => hour.CurrentPrescription);
  return own.length > 0 ? bestFirst(own)[0] : getClosestProposedHour(hours);
}

/** The passages of the prescription's other treatments. Sessions have no hours. */
export function getHoursOfOtherTreatments(
  prescription: Prescription,
  edited: Treatment,
  beginDate: Date,
): TreatmentProposedHour[] {
  const acts = prescription
    .getNotDeletedTreatments()
    .filter((treatment) => treatment.Id !== edited.Id && !treatment.isRdvCareDurationType())
    .flatMap(separateHours);
  // Acts with the same hour, begin and end make one passage. Two acts at 08:00 over the same
  // period give one proposal with two cares, but two proposals if their ends differ.
  const passages = groupBy(acts, (act) => [act.Hour, act.CareBeginDate, act.CareEndDate].map(Number).join());
  return passages.flatMap(({ items }) => toProposedHour(items, beginDate) ?? []);
}

function separateHours(treatment: Treatment): SeparedTreatmentProposedHour[] {
  const [begin, end] = [treatment.CareBeginDate, treatment.CareEndDate].map((date) => datePart(date ?? emptyDate()));
  return treatment
    .getNotDeletedTreatmentCares()
    .filter((care) => care.Hour)
    .map((care) => new SeparedTreatmentProposedHour(care.getTimeOfDay(), begin, end, care));
}

/** A treatment without an end counts as long past, and so comes last. */
function toProposedHour(acts: readonly SeparedTreatmentProposedHour[], beginDate: Date): TreatmentProposedHour | null {
  // An empty group has no dates here and ends as null, which the caller leaves out.
  const { Hour, CareBeginDate, CareEndDate } = acts[0] ?? {};
  if (!CareBeginDate || !CareEndDate) return null;
  // A treatment that ends on the begin date itself still counts as running. This needs a begin
  // date at midnight, as the end has lost its time of day too.
  const FutureTreatment = CareEndDate >= beginDate;
  const hour = Object.assign(new TreatmentProposedHour(), {
    Hour,
    CareBeginDate,
    CareEndDate,
    PrescriptionDate: emptyDate(),
    CurrentPrescription: true,
    FutureTreatment,
    DifferenceInDays: Dates.getDays(beginDate, FutureTreatment ? CareBeginDate : CareEndDate),
    TreatmentCares: acts.map((act) => act.TreatmentCare),
  });
  hour.buildDescription();
  return hour;
}
