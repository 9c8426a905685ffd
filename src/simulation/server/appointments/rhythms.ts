import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { addDays, datePart, endOfDay, equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { single } from "../../../foundation/lists/elements.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

/** The days on which a treatment is given, after its first. */
export interface Rhythm {
  /** No care is given after it. Without one, a series that isn't counted in acts stops at its first care. */
  readonly end: Date | null;
  nextDay(day: Date): Date;
}

type IsAllowed = (day: Date) => boolean;

/** The wall-clock time, also on a day when the clocks change. */
export function addTime(day: Date, hour: Date | null | undefined): Date {
  const date = datePart(day);
  if (hour) date.setHours(hour.getHours(), hour.getMinutes());
  return date;
}

export const minutesOf = (hour: Date | null | undefined): number => (hour ? Dates.getMinutesOfTheDay(hour) : 0);

export function determineTreatmentIntervalType(treatment: Treatment): CareIntervalType | null {
  const [interval] = notDeleted(treatment.TreatmentIntervals);
  if (interval) return interval.IntervalType;
  // Dated visits that were removed with their appointments leave only the comment.
  if (!Strings.isNullOrWhiteSpace(treatment.CareComment)) return CareIntervalType.CalendarDates;
  throw new InvalidOperationException(
    "Impossible de déterminer le type de rithme, la liste de TreatmentInterval est vide.",
  );
}

const endOfKnownDay = (day: Date | null | undefined): Date | null => (Dates.isNullOrEmpty(day) ? null : endOfDay(day));

function firstDayFrom(day: Date, isWanted: IsAllowed): Date {
  let found = day;
  while (!isWanted(found)) found = addDays(found, 1);
  return found;
}

/** A holiday that is skipped delays the rest of the series. */
function everyFewDays(treatment: Treatment, isAllowed: IsAllowed): Rhythm {
  const days = single(notDeleted(treatment.TreatmentIntervals)).IntervalInDays ?? 0;
  if (days < 1) throw new InvalidOperationException("L'intervalle entre deux passages doit être d'au moins un jour.");
  return { end: lastPassage(treatment), nextDay: (day) => firstDayFrom(addDays(day, days), isAllowed) };
}

/** A treatment that starts in the evening ends on the morning after its last day. */
function lastPassage(treatment: Treatment): Date | null {
  if (Dates.isNullOrEmpty(treatment.CareEndDate)) return null;
  const hours = treatment.getNotDeletedTreatmentCares().map((care) => care.Hour);
  const startsInEvening = minutesOf(hours[0]) > minutesOf(hours.at(-1));
  return addTime(addDays(treatment.CareEndDate, startsInEvening ? 1 : 0), hours.at(-1));
}

/** A refused holiday gives way to the next day, whichever day of the week that is. */
function onWeekDays(treatment: Treatment, isAllowed: IsAllowed): Rhythm {
  treatment.TreatmentIntervals = orderBy(treatment.TreatmentIntervals, (interval) => interval.PassingDayOfWeek);
  const weekDays = notDeleted(treatment.TreatmentIntervals).map((interval) => interval.PassingDayOfWeek);
  if (![0, 1, 2, 3, 4, 5, 6].some((weekDay) => weekDays.includes(weekDay))) {
    throw new InvalidOperationException("Le traitement n'indique aucun jour de la semaine.");
  }
  const isChosen = (day: Date) => weekDays.includes(day.getDay());
  return {
    end: endOfKnownDay(treatment.CareEndDate),
    nextDay: (day) => firstDayFrom(firstDayFrom(addDays(day, 1), isChosen), isAllowed),
  };
}

/** A series that is counted in acts goes on day after day once its dates have run out. */
function onCalendarDates(treatment: Treatment, isAllowed: IsAllowed): Rhythm {
  treatment.TreatmentIntervals = orderBy(treatment.TreatmentIntervals, (interval) => interval.PassingDate);
  const dates = notDeleted(treatment.TreatmentIntervals).map((interval) => interval.PassingDate);
  const listEnd = endOfKnownDay(dates.at(-1));
  const careEnd = endOfKnownDay(treatment.CareEndDate);
  const isListed = (day: Date) => dates.some((date) => equalsDatePart(day, date));
  const isNext = (day: Date) => !listEnd || day > listEnd || (isListed(day) && isAllowed(day));
  return {
    end: listEnd ? Dates.min(listEnd, careEnd ?? listEnd) : endOfKnownDay(treatment.CareBeginDate),
    nextDay: (day) => firstDayFrom(addDays(day, 1), isNext),
  };
}

const rhythmOfType = chooseBy<CareIntervalType, Rhythm, [Treatment, IsAllowed]>("KelmEnums.CareIntervalType", {
  [CareIntervalType.AllDays]: everyFewDays,
  [CareIntervalType.IntervalInDays]: everyFewDays,
  [CareIntervalType.WeekDays]: onWeekDays,
  [CareIntervalType.CalendarDates]: onCalendarDates,
});

export const rhythmOf = (treatment: Treatment, isAllowed: IsAllowed): Rhythm =>
  rhythmOfType(determineTreatmentIntervalType(treatment), treatment, isAllowed);
