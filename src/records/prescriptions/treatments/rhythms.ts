/*
 * Carries the rhythm of a treatment between its stored intervals, the configuration that an editor
 * works on, and French text. `rhythmOf` picks the three conversions by interval type, so a new
 * type needs all of them. Calendar dates travel as agenda items that keep the stored identifier,
 * and they are sorted both on reading and on writing.
 */
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { defaultShortDateFormat, defaultShortDateFormatWithoutYear } from "../../../foundation/objects/Values.js";
import * as GenericPortement from "../../../foundation/texts/GenericPortement.js";
import { spell } from "../../../foundation/texts/spell.js";
import { RdvItem } from "../../planning/agenda/RdvItem.js";
import { notDeleted } from "../deletion.js";
import type { Treatment } from "./Treatment.js";
import type { TreatmentInterval } from "./TreatmentInterval.js";
import type { TreatmentIntervalConfig } from "./TreatmentIntervalConfig.js";

/** How one type of rhythm is read from its intervals, put into words, and written as intervals again. */
interface Rhythm {
  /**
   * A field that is left out means that the intervals tell nothing about it.
   */
  read(intervals: readonly TreatmentInterval[]): {
    dayCount?: number | null;
    days?: (number | null)[];
    plannedRdvs?: RdvItem[];
  };
  describe(config: TreatmentIntervalConfig, summary: boolean): string;
  /**
   * Holds only what sets the rhythm; the interval's type isn't part of it.
   */
  write(config: TreatmentIntervalConfig): Partial<TreatmentInterval>[];
}

export const rhythmOf = chooseBy<CareIntervalType, Rhythm>("KelmEnums.CareIntervalType", {
  [CareIntervalType.None]: { read: () => ({}), describe: () => "« non précisé »", write: () => [] },
  [CareIntervalType.AllDays]: {
    read: () => ({}),
    describe: () => "tous les jours",
    // Every day is written as an interval of one day, but `read` doesn't hand that 1 back as a day
    // count.
    write: () => [{ IntervalInDays: 1 }],
  },
  [CareIntervalType.IntervalInDays]: {
    read: ([first]) => ({ dayCount: first?.IntervalInDays }),
    describe: ({ dayCount }) => `tous les ${dayCount} jours`,
    write: ({ dayCount }) => [{ IntervalInDays: dayCount }],
  },
  [CareIntervalType.WeekDays]: {
    read(intervals) {
      const days = intervals.map((interval) => interval.PassingDayOfWeek);
      // An empty list also passes `every`, so no intervals read as no days. One known day is
      // enough to return the whole list, and a day numbered 0 counts as known.
      return days.every((day) => day == null) ? {} : { days };
    },
    // Here `days` is the configuration's own object, not the list of numbers that `read` returns.
    describe: ({ days }, summary) => (summary ? "" : "tous les ") + days.getCheckedDaysString(!summary),
    write: ({ days }) => orderBy(days.getCheckedDaysIndex()).map((day) => ({ PassingDayOfWeek: day })),
  },
  [CareIntervalType.CalendarDates]: {
    read: (intervals) => ({ plannedRdvs: byDate(intervals.map(toRdvItem)) }),
    // Counted sessions are described from the treatment's own intervals, not from
    // `newPlannedRdvs`, and `summary` has no effect on them.
    describe: ({ treatment, newPlannedRdvs }, summary) =>
      treatment.isRdvCareDurationType() ? describeSessions(treatment) : describeDates(newPlannedRdvs, summary),
    // The identifier lets the editor find the stored interval again.
    write: ({ newPlannedRdvs }) =>
      byDate(newPlannedRdvs).map((rdv) => ({ PassingDate: startOf(rdv), Id: rdv.Id ?? null })),
  },
});

export const toRdvItem = ({ PassingDate, Id }: TreatmentInterval): RdvItem => new RdvItem(PassingDate, Id);

export const startOf = (rdv: RdvItem): Date => rdv.start ?? emptyDate();

const byDate = (rdvs: readonly RdvItem[]) => orderBy(rdvs, startOf);

function describeSessions(treatment: Treatment): string {
  const planned = notDeleted(treatment.TreatmentIntervals).length;
  // An unlimited duration is stored as a very large number, which mustn't reach the text.
  if (treatment.isUnLimitedDurationCare()) return `${planned} / ${GenericPortement.htmlStringForInfiniteSpan} séances`;
  return spell(`${planned} / ${treatment.CareDuration} séance#s0`, `f${treatment.CareDuration}`);
}

const maxWrittenDates = 4;

/** A summary only writes the year where it changes. */
function describeDates(rdvs: readonly RdvItem[], summary: boolean): string {
  const texts = rdvs
    .slice(0, maxWrittenDates)
    .map(startOf)
    .map((date, i, dates) => {
      // The first date has none before it and is compared with itself, so a summary leaves out its
      // year: 30 December 2024 and 2 January 2025 give the year for the second only.
      const isSameYear = (dates[i - 1] ?? date).getFullYear() === date.getFullYear();
      return formatDate(date, summary && isSameYear ? defaultShortDateFormatWithoutYear : defaultShortDateFormat);
    });
  // Five dates show as four and the dots.
  if (rdvs.length > maxWrittenDates) texts.push("...");
  return (summary ? "" : "aux dates suivantes : ") + texts.join(", ");
}
