import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { datePart, equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { clear, replace } from "../../../foundation/lists/editing.js";
import { first, last, single } from "../../../foundation/lists/elements.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { splitByAssessment } from "../../../records/prescriptions/cares/careGroups.js";
import { deleteRecords, isDeletionFlagSent } from "../../../records/prescriptions/deletion.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import { TreatmentIntervalConfig } from "../../../records/prescriptions/treatments/TreatmentIntervalConfig.js";
import { getCalendarDates } from "../../validation/treatments/passages.js";
import { isEnteredInSessions } from "../../workflows/treatments/TreatmentHelper.js";
import { isCounted } from "./newTreatment.js";
import type { TreatmentJPCModel } from "./TreatmentJPCModel.js";

// A treatment's period and rhythm while it is edited.

type Model = TreatmentJPCModel;

export function _preparePlanning(this: Model): void {
  const { treatment } = this;
  if (this.context.modeRdvOnly && treatment.isNew()) {
    treatment.CareDurationType = CareDurationType.Rdvs;
    treatment.CareBeginDate = null;
    dropRhythm(this);
  }
  // Sessions have hours of their own, but an assessment keeps its own appointment.
  if (treatment.isRdvCareDurationType()) {
    for (const care of splitByAssessment(treatment.TreatmentCares).actes) care.Hour = null;
  }
  treatment.oldCareDurationType = treatment.CareDurationType;
}

/** A rhythm means nothing for sessions, nor their dates for a rhythm. */
export function _fitRhythmToUnit(this: Model): void {
  const { treatment } = this;
  if (treatment.isRdvCareDurationType() || treatment.isRdvOldCareDurationType()) dropRhythm(this);
  this.treatmentIntervalConfig.notifyChange(TreatmentIntervalConfig.properties.FN_GET_RYTHME_DESCRIPTION);
  treatment.oldCareDurationType = treatment.CareDurationType;
}

/** Gives the treatment the intervals of the edited rhythm. */
export function _applyPlanning(this: Model): void {
  const { treatment, treatmentIntervalConfig: rhythm, Hour } = this;
  treatment.TreatmentIntervals ??= toObservable<TreatmentInterval>([]);
  if (isPlannedAgain(rhythm)) rhythm.mode = CareIntervalType.CalendarDates;
  const intervals = mergeIntervals(rhythm.calculateRythmeData(), treatment);
  replace(treatment.TreatmentIntervals, intervals);
  if (treatment.isRdvCareDurationType()) followSessions(treatment);
  if (Hour && isEnteredInSessions() && treatment.CareDurationType === CareDurationType.Days) {
    for (const care of splitByAssessment(treatment.actes).actes) care.Hour = Hour;
  }
}

/** A planning that was unticked and ticked again has no rhythm yet, but its dates are still shown. */
const isPlannedAgain = ({ mode, isPlanned, chooseDatesAgenda, newPlannedRdvs }: TreatmentIntervalConfig): boolean =>
  isEnteredInSessions() &&
  mode === CareIntervalType.None &&
  Boolean(isPlanned && chooseDatesAgenda) &&
  newPlannedRdvs.length > 0;

/** Switches to sessions that are chosen in the agenda, and keeps those that are planned. */
export function swapWithChooseDate(this: Model): void {
  const rhythm = this.treatmentIntervalConfig;
  this.treatment.CareDurationType = CareDurationType.Rdvs;
  rhythm.set("chooseDatesAgenda", true);
  rhythm.set("repeatedDate", false);
  rhythm.set("isPlanned", true);
  if (rhythm.newPlannedRdvs.length === 0) this.uiOnShowPlanification();
}

export function uiOnShowPlanification(this: Model): void {
  this.treatmentIntervalConfig.onShowPlanification();
}

/** A physiotherapist's treatment only has an end when it is unlimited, which says nothing of its duration. */
export function updateDurationFromCarePeriodRange(this: Model): void {
  const { treatment } = this;
  const { CareBeginDate: begin, CareEndDate: end } = treatment;
  if (isCounted(treatment.CareDurationType) || isEnteredInSessions()) return;
  if (Dates.isNullOrEmpty(begin) || Dates.isNullOrEmpty(end)) return;
  treatment.CareBeginDate = datePart(begin);
  treatment.CareEndDate = datePart(end);
  setPropertyValue(treatment, "CareDuration", Dates.getDays(begin, end) + 1);
  setPropertyValue(treatment, "CareDurationType", CareDurationType.Days);
}

/** Whoever fills the planned appointments keeps them in the order of their dates. */
export function updateCarePeriodRangeFromSelectedRythmeDates(this: Model): void {
  const { treatment } = this;
  const rdvs = this.treatmentIntervalConfig.newPlannedRdvs;
  if (rdvs.length === 0) return;
  setPropertyValue(treatment, "CareBeginDate", first(rdvs).start);
  if (treatment.CareDurationType !== CareDurationType.Acts)
    setPropertyValue(treatment, "CareEndDate", last(rdvs).start);
  this.updateDurationFromCarePeriodRange();
}

/** Sessions hide the period, so what is left of a former one can't be corrected by hand. */
function followSessions(treatment: Treatment): void {
  const sessions = getCalendarDates(treatment);
  const bounds = [
    ["CareBeginDate", sessions.at(0)],
    ["CareEndDate", sessions.at(-1)],
  ] as const;
  for (const [name, session] of bounds) {
    const date = treatment[name];
    if (session && !Dates.isNullOrEmpty(date) && !equalsDatePart(date, session))
      setPropertyValue(treatment, name, session);
  }
}

function flagAsDeleted(interval: TreatmentInterval): void {
  interval.isDeleted = true;
}

function dropRhythm({ treatment, treatmentIntervalConfig: rhythm }: Model): void {
  clear(rhythm.newPlannedRdvs);
  deleteRecords(treatment.TreatmentIntervals, () => true, flagAsDeleted);
  if (treatment.isRdvCareDurationType()) rhythm.set("mode", CareIntervalType.CalendarDates);
}

/**
 * An interval that keeps its identifier is the stored record, also one that a web page had dropped and brings back.
 * A phone's server must be told to delete the others.
 */
function mergeIntervals(
  edited: readonly TreatmentInterval[],
  { TreatmentIntervals: current, treatmentIntervalCache: loaded }: Treatment,
): TreatmentInterval[] {
  const unmatched = current.filter(({ Id }) => !Guid.isNullOrEmpty(Id));
  for (const interval of edited) {
    const index = unmatched.findIndex(({ Id }) => Id === interval.Id);
    const stored = index >= 0 ? single(unmatched.splice(index, 1)) : loaded?.find(({ Id }) => Id === interval.Id);
    if (stored) interval.TimeStampDatas = stored.TimeStampDatas;
  }
  if (!isDeletionFlagSent()) return [...edited];
  for (const interval of unmatched) flagAsDeleted(interval);
  return [...edited, ...unmatched];
}
