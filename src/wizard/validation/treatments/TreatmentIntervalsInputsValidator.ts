/*
 * Checks that a treatment's passage intervals share one type and that the fields this type needs
 * are filled in. Those tests are synchronous and yield either a failure or null. Calendar dates go
 * further where holidays aren't allowed: the list is sorted in place, then every date after the
 * first is looked up, which may load a year through the increase manager. Deleted intervals are
 * left out of the checks but stay in the treatment's list.
 */
import { CareIntervalType, CareIntervalTypeHelper } from "../../../codes/prescriptions/CareIntervalType.js";
import type { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { replace } from "../../../foundation/lists/editing.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { IncreaseManager } from "../../../invoicing/referenceData/IncreaseManager.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  type Finding,
  failure,
  runSteps,
  success,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";
import { getCalendarDates } from "./passages.js";

type Intervals = readonly TreatmentInterval[];

/** Checks the rhythm of a treatment. It asks nothing, but may wait for the public holidays of a year. */
export class TreatmentIntervalsInputsValidator extends InputsValidator {
  /**
   * Shared with the editing context where there is one, so years already loaded there aren't
   * requested again. Without a context the validator has a manager of its own.
   */
  private readonly increaseManager: IncreaseManager;

  constructor(
    mode: PrescriptionValidationInputsMode,
    context: TreatmentEditingContext | null,
    allowPrescriptionInfos = false,
  ) {
    super(mode, allowPrescriptionInfos);
    this.increaseManager = context?.increaseManager ?? new IncreaseManager(Date);
  }

  validate(
    treatment: Treatment,
    prescription: Prescription,
    restart: (() => void) | null,
    callback: ValidateCallback,
  ): void {
    this._initValidate(restart);
    // Each outcome, immediate or after a request, goes through here: an invalid message is first
    // completed with the prescription's details, then the result is kept and handed over.
    const answer: ValidateCallback = (result) =>
      callback(this._keep(this._completeInvalidMessageWithPrescriptionInfos(result, prescription, treatment)));

    // The intervals of a former rhythm stay in the list, flagged, until the server has deleted them.
    const intervals = notDeleted(treatment.TreatmentIntervals);
    // The first interval can speak for all, since validateCareIntervalType refuses mixed types
    // before validateRhythm is called. An empty list gives None.
    const type = intervals[0]?.IntervalType ?? CareIntervalType.None;
    const problem = validateCareIntervalType(intervals, treatment) ?? validateRhythm(type, intervals);
    // Only an explicit false leads to the holiday check. If the setting is true or absent, the
    // dates are accepted as entered and the list keeps its order.
    if (problem || type !== CareIntervalType.CalendarDates || treatment.CareOnPublicHoliday !== false) {
      answer(problem ?? success());
      return;
    }
    // Must be collected before the list is replaced, or the deleted intervals would be lost and
    // the server never told of them.
    const flagged = treatment.TreatmentIntervals.filter(({ isDeleted }) => isDeleted);
    // The array object stays the same and only its content changes, so others who hold it see the
    // sorted order. For 03/05, 30/04 and 01/05 the care begins on 30/04, and 01/05 and 03/05
    // remain to be checked.
    replace(treatment.TreatmentIntervals, [...orderBy(intervals, ({ PassingDate }) => PassingDate), ...flagged]);
    // The care may begin on any day.
    const laterDates = getCalendarDates(treatment).slice(1);
    // One step per date, so a year loaded for one date is already there for the next. A single
    // calendar date leaves no steps and needs no request.
    runSteps(
      laterDates.map((date) => (next) => this.refuseHoliday(date, next)),
      answer,
    );
  }

  /**
   * Answers at once when the year is loaded, otherwise after the request. A year that can't be
   * loaded is a refusal, never a silent acceptance.
   */
  private refuseHoliday(date: Date, next: ValidateCallback): void {
    const manager = this.increaseManager;
    const check = () => next(manager.isHoliday(date).isHoliday ? holiday(date) : success());
    if (manager.isYearLoaded(date)) check();
    else manager.loadForYear(date, (isLoaded) => (isLoaded ? check() : next(unknownHolidays(date))));
  }
}

const holiday = (date: Date): InputsValidationResult =>
  failure(
    "",
    `Le ${Dates.getDefaultShortDateText(date)} est un jour férié.\n\n` +
      "Pour effectuer les soins à cette date, vous devez autoriser le passage les dimanches et jours fériés.",
    "Passage un jour férié non autorisé",
  );

const unknownHolidays = (date: Date): InputsValidationResult =>
  failure(
    "",
    `Il n'est pas possible de vérifier si la date de passage sélectionnée du ${date.getFullYear()} est un jour férié.`,
    "Vérification de jour férié impossible",
  );

/**
 * Returns null when all intervals have the same type. The empty list passes only for a duration in
 * sessions, and then falls through the tests below, as it has neither a missing type nor two
 * kinds.
 */
function validateCareIntervalType(intervals: Intervals, treatment: Treatment): Finding {
  if (intervals.length === 0 && !treatment.isRdvCareDurationType()) {
    return failure("", "Le rythme de passage n'a pas été indiqué.", "Rythme de passage non saisi");
  }
  const types = intervals.map(({ IntervalType }) => IntervalType ?? CareIntervalType.None);
  // indexOf gives -1 when no type is missing, so 0 means none and any other value is the position
  // shown to the user. For a daily interval followed by an empty one it is 2.
  const position = types.indexOf(CareIntervalType.None) + 1;
  if (position > 0) {
    return failure(
      "",
      `Le type de rythme du ${position}ème interval de passage n'a pas été indiqué.`,
      "Rythme de passage incomplet",
    );
  }
  const kinds = distinct(types);
  if (kinds.length <= 1) return null;
  const labels = kinds.map((kind) => CareIntervalTypeHelper.toText(kind)).join(",");
  return failure(
    "",
    `Le rythme de passage est incohérent car ${kinds.length} différents types de rythme de passage ont été saisie : ${labels}`,
    "Rythme de passages incohérent",
  );
}

const validateRhythm = chooseBy<CareIntervalType, Finding, [intervals: Intervals]>("KelmEnums.CareIntervalType", {
  // Reached only with an empty list, because an interval without a type has been refused before.
  [CareIntervalType.None]: () => null,
  [CareIntervalType.AllDays]: () => null,
  [CareIntervalType.IntervalInDays]: validateIntervalInDays,
  [CareIntervalType.WeekDays]: validateWeekDays,
  [CareIntervalType.CalendarDates]: validateCalendarDates,
});

/**
 * Looks at the first interval alone. A missing gap counts as 0 and is reported as not entered, a
 * negative one as invalid, and 1 to 99 are accepted.
 */
function validateIntervalInDays([interval]: Intervals): Finding {
  const gap = interval?.IntervalInDays ?? 0;
  const refuse = (title: string, message: string) => failure("IntervalInDays", message, title);
  if (gap === 0) return refuse("Rythme quotidien non saisi", "L'écart entre 2 passages quotidiens n'a pas été saisi.");
  if (gap < 0) {
    return refuse(
      "Rythme quotidien invalide",
      `La valeur « ${gap} » saisie de l'écart entre 2 passages quotidiens est invalide.`,
    );
  }
  if (gap <= 99) return null;
  return refuse(
    "Rythme quotidien trop grand",
    "La valeur de l'écart entre 2 passages quotidiens doit être inférieure à 100.",
  );
}

/**
 * The loose comparison catches null and undefined but lets 0 through, which is a valid day of the
 * week.
 */
function validateWeekDays(intervals: Intervals): Finding {
  const position = intervals.findIndex(({ PassingDayOfWeek }) => PassingDayOfWeek == null) + 1;
  if (position === 0) return null;
  return failure(
    "PassingDayOfWeek",
    `Le ${position}ème jour de passage dans la semaine n'a pas été indiqué.`,
    "Rythme hebdomadaire incomplet",
  );
}

/**
 * Runs before the dates are sorted, so the position is that of the line as entered, without
 * counting deleted lines.
 */
function validateCalendarDates(intervals: Intervals): Finding {
  const position = intervals.findIndex(({ PassingDate }) => Dates.isNullOrEmpty(PassingDate)) + 1;
  if (position === 0) return null;
  return failure(
    "PassingDate",
    `Le ${position}ème date de passage n'a pas été indiqué.`,
    "Rythme calendaire incomplet",
  );
}
