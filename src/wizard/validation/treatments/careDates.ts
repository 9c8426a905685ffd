/*
 * Checks the two ends of the care period against the chosen calendar dates, the other dates they
 * depend on and, if asked, the current day. Each end is described by a small record that supplies
 * the field and the wording, so both share the same messages. The functions change nothing and
 * return the first failure or null. The calendar comparison takes the first and last entries of
 * getCalendarDates and so depends on the order of that list.
 */
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import { equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { compareDateToDate } from "../../../records/prescriptions/prescription/compareDateToDate.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, firstFailure } from "../../../services/popups/inputsValidation.js";
import { getCalendarDates } from "./passages.js";

/** One end of the care period, as messages name it. */
interface Bound {
  /**
   * Names the treatment's field that a failure belongs to.
   */
  readonly property: string;
  readonly name: string;
  readonly rank: string;
}

const begin: Bound = { property: "CareBeginDate", name: "de début des soins", rank: "1ère" };
const end: Bound = { property: "CareEndDate", name: "de fin des soins", rank: "dernière" };

const { Greater, Smaller } = ComparerResult;

export function validateCareBeginDate(treatment: Treatment, prescription: Prescription, mustBePast: boolean): Finding {
  const date = treatment.CareBeginDate;
  // Care counted in sessions may have no begin date yet. For any other duration the date is
  // required, and the comparisons below can rely on it.
  if (Dates.isNullOrEmpty(date)) return treatment.isRdvCareDurationType() ? null : missing(begin);
  return firstFailure(
    () => matchCalendar(begin, date, getCalendarDates(treatment).at(0)),
    () => prescription.compareDateToPrescriptionDate(date, begin.property, begin.name, Greater),
    () => (mustBePast ? refuseFuture(begin, date) : null),
  );
}

export function validateCareEndDate(treatment: Treatment, mustBePast: boolean): Finding {
  const date = treatment.CareEndDate;
  if (Dates.isNullOrEmpty(date)) {
    // A duration in acts or sessions doesn't need an end date, nor do the professions for which
    // isLikeKine is true. An end date that is filled in is still checked in all these cases.
    const isCounted = treatment.CareDurationType === CareDurationType.Acts || treatment.isRdvCareDurationType();
    return isCounted || eSpecialityCodeHelper.isLikeKine() ? null : missing(end);
  }
  return firstFailure(
    () => matchCalendar(end, date, getCalendarDates(treatment).at(-1)),
    () => compareDateToDate(date, end.property, end.name, treatment.CareBeginDate, begin.name, Greater),
    () => (mustBePast ? refuseFuture(end, date) : null),
  );
}

const missing = ({ property, name }: Bound): InputsValidationResult =>
  failure(property, `La date ${name} doit être indiquée.`, `Date ${name} requise`);

/**
 * Reads the current day at each call, so the same treatment can be refused today and accepted once
 * the date has come.
 */
const refuseFuture = ({ property, name }: Bound, date: Date): InputsValidationResult =>
  compareDateToDate(date, property, name, dateNow(), "du jour", Smaller);

/** A stored treatment has the time of an appointment in its bounds, so only the days compare. */
function matchCalendar({ property, name, rank }: Bound, date: Date, chosen: Date | undefined): Finding {
  // Without calendar dates there is nothing to match. An appointment on 03/05 at 10:30 agrees with
  // the chosen day 03/05, while 04/05 is refused.
  if (!chosen || equalsDatePart(date, chosen)) return null;
  return failure(
    property,
    `La date ${name} du ${Dates.getDefaultShortDateText(date)} diffère de la ${rank} date de passage sélectionnée du ${Dates.getDefaultShortDateText(chosen)}.\n\nVeuillez corriger.`,
    `Date ${name} incohérente`,
  );
}
