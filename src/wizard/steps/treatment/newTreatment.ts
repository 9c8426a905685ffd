/*
 * Builds the treatment that the wizard offers when one is added. Its first values come either from
 * the last treatment that isn't deleted or from the settings, with the speciality's defaults
 * behind them. The order of the build matters: the unit decides whether there is a begin date, the
 * rhythm may need that date, and the end is calculated from all of them. The helpers for the
 * begin, the interval and the counted units are exported, so a change to them also reaches code
 * that edits existing treatments.
 */
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import type { ObservableObject } from "../../../platform/ObservableObject.js";
import type { HpExecute } from "../../../records/people/professionals/HpExecute.js";
import { firstRealDate } from "../../../records/prescriptions/firstRealDate.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import { PrescriptionParameter } from "../../../records/settings/PrescriptionParameter.js";
import { globals } from "../../../shared.js";
import { isCndaTestsTreatmentEditingMode, isEnteredInSessions } from "../../workflows/treatments/TreatmentHelper.js";

export const isEnteredAsNurse = (): boolean => eSpecialityCodeHelper.isNurse() || isCndaTestsTreatmentEditingMode();

const lastTreatmentOf = (prescription: Prescription) => prescription.getNotDeletedTreatments().at(-1);

/** One day of care, like the prescription's last treatment where it has one, and else as the settings say. */
export function buildNewTreatment(
  prescription: Prescription,
  hpExecutes: readonly HpExecute[],
): Treatment & ObservableObject {
  const settings = PrescriptionParameter.current();
  const defaults = PrescriptionParameter.getDefault();
  const previous = lastTreatmentOf(prescription);
  // The two sources exclude each other: with a previous treatment, the settings for place,
  // beginner and public holidays aren't consulted at all.
  const treatment = Object.assign(
    new Treatment(),
    previous ? inheritedFrom(previous) : firstValues(settings, defaults, hpExecutes),
  );
  treatment.Id = Guid.newGuid();
  // Neither source above sets the unit. If no rule finds one, the value that the constructor gave
  // stays.
  treatment.CareDurationType = durationTypeOf(previous, settings, defaults) ?? treatment.CareDurationType;
  // The null is deliberate: leaving the argument out would bring in the last treatment through the
  // parameter's default, and the new care would begin on that treatment's date instead of the
  // prescription's.
  initCareBeginDate(prescription, treatment, null);
  initTreatmentInterval(treatment, settings, defaults);
  treatment.MauAddingDisabled = !(settings.AutomaticMauAddingAllowed ?? defaults.AutomaticMauAddingAllowed);
  treatment.MciAddingDisabled = !(settings.AutomaticMciAddingAllowed ?? defaults.AutomaticMciAddingAllowed);
  treatment.MieAddingDisabled = !(settings.AutomaticMieAddingAllowed ?? defaults.AutomaticMieAddingAllowed);
  // Comes after the unit, the begin and the interval are set, since an end calculated earlier
  // would miss them.
  treatment.CareEndDate = treatment.calculateCareEndDate();
  return toObservable(treatment);
}

/** Sessions have their own dates, so a treatment that counts them has no begin. */
export function initCareBeginDate(
  prescription: Prescription,
  treatment: Treatment,
  previous: Treatment | null = lastTreatmentOf(prescription) ?? null,
): void {
  // A date that the treatment already has goes first, then the previous treatment's, then the
  // prescription's.
  const begin = firstRealDate(treatment.CareBeginDate, previous?.CareBeginDate, prescription.PrescriptionDate);
  setPropertyValue(treatment, "CareBeginDate", treatment.isRdvCareDurationType() ? null : begin);
}

/**
 * Replaces the intervals with a single new one. For sessions it returns early and leaves the list
 * as it is.
 */
export function initTreatmentInterval(
  treatment: Treatment,
  settings: PrescriptionParameter,
  defaults: PrescriptionParameter,
): void {
  if (treatment.isRdvCareDurationType()) return;
  const IntervalType = unlessNone(settings.CareIntervalType, CareIntervalType.None) ?? defaults.CareIntervalType;
  treatment.TreatmentIntervals = [
    Object.assign(new TreatmentInterval(), { IntervalType }, firstRhythm(IntervalType, treatment)),
  ];
}

const firstRhythm = chooseBy<CareIntervalType, Partial<TreatmentInterval>, [treatment: Treatment]>(
  "KelmEnums.CareIntervalType",
  {
    [CareIntervalType.AllDays]: { IntervalInDays: 1 },
    [CareIntervalType.IntervalInDays]: { IntervalInDays: 2 },
    [CareIntervalType.WeekDays]: { PassingDayOfWeek: null },
    // Reads the treatment's begin, so initCareBeginDate must have run before; without a begin the
    // empty date is used.
    [CareIntervalType.CalendarDates]: ({ CareBeginDate }) => ({ PassingDate: CareBeginDate ?? emptyDate() }),
  },
);

/**
 * Turns the explicit "none" value into null so that a following ?? moves on to the default. A
 * setting that is null or undefined passes through and has the same effect.
 */
const unlessNone = <T>(setting: T, none: T): T | null => (setting === none ? null : setting);

/**
 * Dates, cares and rhythm are left out, so the new treatment starts with its own; the unit is
 * decided in durationTypeOf.
 */
const inheritedFrom = (previous: Treatment): Partial<Treatment> => ({
  CareBeginHp: previous.CareBeginHp,
  CareBeginHpId: previous.CareBeginHpId,
  CareLocation: previous.CareLocation,
  CareOnPublicHoliday: previous.CareOnPublicHoliday,
  IncreaseOnPublicHolidayDisabled: previous.IncreaseOnPublicHolidayDisabled,
  IncreaseOnFirstSaturday: previous.IncreaseOnFirstSaturday,
});

/**
 * Once the login decides, the HpExecuteId setting is ignored, even if no pair or several pairs
 * match; the beginner is then null. The place ends in None rather than null when neither setting
 * nor default names one.
 */
const firstValues = (
  settings: PrescriptionParameter,
  defaults: PrescriptionParameter,
  hpExecutes: readonly HpExecute[],
): Partial<Treatment> => ({
  CareBeginHpId: (isFoundByLogin() ? ownHpExecute(hpExecutes)?.Id : settings.HpExecuteId) ?? null,
  CareLocation:
    unlessNone(settings.CareLocationType, CareLocationType.None) ?? defaults.CareLocationType ?? CareLocationType.None,
  CareOnPublicHoliday: settings.SundaysAndHolidays ?? defaults.SundaysAndHolidays ?? false,
});

/** A phone doesn't know who has logged in, and has a setting for every speciality. */
const isFoundByLogin = (): boolean => isEnteredInSessions() && Boolean(globals.KelmConfig.logedHpId);

/** A substitute may work for several holders, and then chooses. */
function ownHpExecute(hpExecutes: readonly HpExecute[]): HpExecute | undefined {
  const own = hpExecutes.filter(({ PhysicalHpId }) => PhysicalHpId === globals.KelmConfig.logedHpId);
  // One match is an answer; zero or two leave the choice open.
  return own.length === 1 ? own[0] : undefined;
}

function durationTypeOf(
  previous: Treatment | undefined,
  { CareDurationType: setting }: PrescriptionParameter,
  defaults: PrescriptionParameter,
): CareDurationType | null | undefined {
  // For anyone not entered as a nurse, neither the previous treatment nor the settings matter.
  if (!isEnteredAsNurse()) return isEnteredInSessions() ? CareDurationType.Rdvs : CareDurationType.Days;
  if (previous && isCounted(previous.CareDurationType)) return previous.CareDurationType;
  // After a previous treatment the setting None is taken as it stands, so Weeks followed by None
  // gives None. For a first treatment None is skipped, and the default applies.
  return (previous ? setting : unlessNone(setting, CareDurationType.None)) ?? defaults.CareDurationType;
}

/** Such a treatment ends after a number of acts or sessions, not on a date. */
export const isCounted = isOneOf(CareDurationType.Acts, CareDurationType.Rdvs);
