/*
 * Turns a summary's appointment counts and date ranges into French sentences with HTML markup. The
 * exported functions expect the summary as `this`, so they reach the ranges, and even the markup
 * of a day, through its methods. A sentence about appointments is empty when its count is zero.
 * Three of them leave the wording of the period to `describeRange`, which picks it from the two
 * ends of the range.
 */
import { equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { getDayLabel } from "../../../foundation/dates/labels.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import type { DateRange } from "../../../foundation/objects/DateRange.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import { formatText } from "../../../foundation/texts/formatText.js";
import { plural } from "../../../foundation/texts/plural.js";
import type { InvoicablePrescriptionSummaryInfo as Summary } from "./InvoicablePrescriptionSummaryInfo.js";
import { countRdvs, type Period, spanOf } from "./periods.js";

const boundText = Dates.getFullLittleDateTimeText;
const hourText = (date: Date) => formatDate(date, defaultHourFormat);
/**
 * One date is filled in at a time, so the placeholder is number 0: the template
 * `<strong>{0}</strong>` receives the written date.
 */
const dayText = (summary: Summary, date: Date | null) => formatText(summary.getDayClicString(0), boundText(date));

/** The markup around a day in the sentences, with the numbered placeholder of its text. */
export function getDayClicString(this: Summary, position: number): string {
  return `<strong>{${position}}</strong>`;
}

export function getCarePeriodBeginText(this: Summary): string {
  return boundText(this.getCarePeriodDateRange().min);
}

export function getCarePeriodEndText(this: Summary): string {
  return boundText(this.getCarePeriodEndDate());
}

export function getCarePeriodInfosText(this: Summary): string {
  const { min, max } = this.getCarePeriodDateRange();
  if (!min) return "";
  const begin = dayText(this, min);
  if (!max) return `Les soins débutent le ${begin}.`;
  // Must come before the same-day test, which equal ends would pass too; the sentence would then
  // repeat the hour as a separate end.
  if (isSameValue(min, max)) return `Les soins débutent et s'achèvent le ${begin}.`;
  const end = equalsDatePart(min, max) ? `à <strong>${hourText(max)}</strong>` : dayText(this, max);
  return `Les soins débutent le ${begin} et s'achèvent ${end}.`;
}

export function getInvoicedCareInfosText(this: Summary): string {
  const count = countRdvs(this.getInvoicedPeriodInfos());
  if (!count) return "";
  const { min, max } = this.getInvoicedCarePeriodDateRange();
  const verb = count > 1 ? "ont été facturés" : "a été facturé";
  // `max` is tested first so that a range without an end goes on to the "à partir du" wording,
  // even if its begin is missing too.
  if (max && isSameValue(min, max)) return `Le${plural(count)} rendez-vous du ${boundText(min)} ${verb}.`;
  const begin = dayText(this, min);
  const when = max ? `sur la période du ${begin} au ${dayText(this, max)}` : `à partir du ${begin}`;
  return `${count === 1 ? "Un" : count} rendez-vous ${verb} ${when}.`;
}

export function getNotInvoicedCareInfosText(this: Summary): string {
  const count = countRdvs(this.getNotInvoicedPeriodInfos());
  if (!count) return "";
  const when = describeRange(this.getNotInvoicedCarePeriodDateRange(), (date) => dayText(this, date));
  return `Il reste <strong>${count}</strong> rendez-vous à facturer ${when}.`;
}

export function getSpecificNotInvoicedCareInfosText(this: Summary, period: Period, stateText: string): string {
  if (!period?.RdvCount) return "";
  const when = describeRange(spanOf([period]), (date) => dayText(this, date));
  return `Il y a <strong>${period.RdvCount}</strong> rendez-vous ${stateText} ${when}.`;
}

export function getNotDoneNotInvoicedCareInfosText(this: Summary): string {
  const period = this.InvoicableNotDoneRdvPeriodInfo;
  if (!period?.RdvCount) return "";
  // The third argument puts one pair of strong tags around both dates, where the default writer
  // would mark each date by itself.
  const when = describeRange(
    spanOf([period]),
    (date) => `<strong>${boundText(date)}</strong>`,
    (min, max) => `<strong>${boundText(min)} au ${boundText(max)}</strong>`,
  );
  return `Il y a <strong>${period.RdvCount}</strong> rendez-vous non réalisé${plural(period.RdvCount)} ${when}.`;
}

/**
 * An open end is tested first, then equal ends, then different days. What remains is one day with
 * two hours: 9:00 to 11:30 gives the day's label and date, then "de" the first hour "à" the
 * second, and neither writer is called.
 */
function describeRange(
  { min, max }: DateRange,
  writeDay: (date: Date | null) => string,
  writeDays = (begin: Date | null, end: Date) => `${writeDay(begin)} au ${writeDay(end)}`,
): string {
  if (!max) return `à partir du ${writeDay(min)}`;
  if (isSameValue(min, max)) return `le ${writeDay(min)}`;
  // The test of `min` keeps a range without a begin away from the day label and the hour below,
  // which need a date.
  if (!min || !equalsDatePart(min, max)) return `sur la période du ${writeDays(min, max)}`;
  const day = `${getDayLabel(min)} ${Dates.getDefaultShortDateText(min)}`;
  return `le <strong>${day} de ${hourText(min)} à ${hourText(max)}</strong>`;
}
