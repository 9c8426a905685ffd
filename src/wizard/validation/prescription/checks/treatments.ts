/*
 * Checks the treatments of a prescription one after another and reports through callbacks, since
 * some checks may have to wait for an answer. For each treatment the order is its own entries, its
 * rhythm, its acts, then the chosen dates against the duration. The small check functions return a
 * Finding, null when there is nothing to say, which the steps turn into success() before
 * reporting. The validator passed along supplies the mode, the editing context and the way to
 * restart the whole validation.
 */
import { CareDurationType } from "../../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../../codes/prescriptions/CareIntervalType.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { replace } from "../../../../foundation/lists/editing.js";
import { counted } from "../../../../foundation/texts/plural.js";
import type { TreatmentEditingContext } from "../../../../invoicing/referenceData/TreatmentEditingContext.js";
import { getSupportTreatmentCareCount } from "../../../../records/acts/lookups/codeLists.js";
import type { TreatmentCare } from "../../../../records/prescriptions/cares/TreatmentCare.js";
import { notDeleted } from "../../../../records/prescriptions/deletion.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../../records/prescriptions/treatments/Treatment.js";
import {
  type Finding,
  failure,
  runSteps,
  type Step,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import { globals } from "../../../../shared.js";
import { TreatmentCareInputsValidator } from "../../careActs/TreatmentCareInputsValidator.js";
import { TreatmentInputsValidator } from "../../treatments/TreatmentInputsValidator.js";
import { TreatmentIntervalsInputsValidator } from "../../treatments/TreatmentIntervalsInputsValidator.js";
import type { PrescriptionInputsValidator } from "../PrescriptionInputsValidator.js";

type Validator = PrescriptionInputsValidator;

/**
 * A prescription whose treatments are all deleted counts as having none and fails at once.
 * Otherwise each treatment becomes one step, started only when runSteps calls it, so that a
 * question on one treatment can be answered before the next is looked at.
 */
export function checkAllTreatments(validator: Validator, prescription: Prescription, callback: ValidateCallback): void {
  const treatments = prescription.getNotDeletedTreatments();
  if (!treatments.length) {
    const message = validator._addPrescriptionInfos(
      "Veuillez saisir au moins un traitement sur la prescription.",
      prescription,
    );
    callback(failure("", message, "Traitement non saisi"));
    return;
  }
  runSteps(
    treatments.map(
      (treatment): Step =>
        (report) =>
          checkTreatment(validator, treatment, prescription, report),
    ),
    callback,
  );
}

/**
 * The comparison of dates and duration comes last because it counts both the dates and the acts,
 * which the steps before it have checked. On failure the intervals get back the order of entry, in
 * the same list object; on success they keep the order the checks left.
 */
export function checkTreatment(
  validator: Validator,
  treatment: Treatment,
  prescription: Prescription,
  callback: ValidateCallback,
): void {
  const { _inputsValidationMode: mode, _allowPrescriptionInfos: withNote } = validator;
  const context = validator._getTreatmentEditingContext();
  // The check of the rhythm sorts them, which a refused entry shouldn't show.
  const intervals = [...treatment.TreatmentIntervals];
  runSteps(
    [
      (report) =>
        new TreatmentInputsValidator(mode, context, withNote).validate(treatment, prescription, false, report),
      (report) => checkIntervals(validator, treatment, prescription, report),
      (report) => checkAllCares(validator, treatment, prescription, report),
      (report) => report(checkCalendarAgainstDuration(treatment, context) ?? success()),
    ],
    (result) => {
      if (!result.success) replace(treatment.TreatmentIntervals, intervals);
      callback(result);
    },
  );
}

/**
 * Hands the rhythm to its own validator together with a way to restart: an answer given there can
 * change what the earlier checks have seen, so the validation begins again instead of going on.
 */
export function checkIntervals(
  validator: Validator,
  treatment: Treatment,
  prescription: Prescription,
  callback: ValidateCallback,
): void {
  const intervalsValidator = new TreatmentIntervalsInputsValidator(
    validator._inputsValidationMode,
    validator._getTreatmentEditingContext(),
    false,
  );
  intervalsValidator.validate(treatment, prescription, () => validator._restartValidate(), callback);
}

/** An answer about one act may bear on the whole prescription, so it runs the whole entry point again. */
export function checkCare(
  validator: Validator,
  care: TreatmentCare,
  treatment: Treatment,
  prescription: Prescription,
  callback: ValidateCallback,
): void {
  const careValidator = new TreatmentCareInputsValidator(
    validator._inputsValidationMode,
    validator._getTreatmentEditingContext(),
    false,
  );
  careValidator.validate(care, treatment, prescription, () => validator._restartValidate(), callback);
}

/**
 * First asks whether there are acts at all, then checks each one, then their hours as a whole.
 * Findings made here get the note on the prescription through withNote; checkCare reports by
 * itself. The order of hours is read from the treatment again at the end, not from the list taken
 * at the start.
 */
function checkAllCares(
  validator: Validator,
  treatment: Treatment,
  prescription: Prescription,
  callback: ValidateCallback,
): void {
  const cares = treatment.getNotDeletedTreatmentCares();
  const withNote = (finding: Finding) =>
    validator._completeInvalidMessageWithPrescriptionInfos(finding ?? success(), prescription, treatment);
  runSteps(
    [
      (report) => report(withNote(requireActs(cares, validator._invoiceStepContext?.modeRdvOnly === true))),
      ...cares.map(
        (care): Step =>
          (report) =>
            checkCare(validator, care, treatment, prescription, report),
      ),
      (report) => report(withNote(checkHoursOrder(treatment))),
    ],
    callback,
  );
}

/** An assessment (BDK) alone makes no series of appointments. */
function requireActs(cares: readonly TreatmentCare[], isForAppointments: boolean): Finding {
  const title = "Actes à exécuter non saisis";
  // An empty list is refused in any run. For appointments only, one act without a BDK is enough,
  // so an assessment next to an ordinary act passes.
  if (!cares.length) return failure("", "Veuillez indiquer les actes à exécuter.", title);
  if (!isForAppointments || cares.some((care) => !care.BDK)) return null;
  return failure("", "Veuillez indiquer au moins un acte à exécuter.", title);
}

const minutesADay = 24 * 60;

/** The times of day of the acts that have one, in the order of entry. */
export const minutesOf = (cares: readonly TreatmentCare[]): number[] =>
  cares.flatMap(({ Hour }) => (Hour ? [Dates.getMinutesOfTheDay(Hour)] : []));

/** The acts make one round of a day, which may begin in the evening and pass midnight. */
function checkHoursOrder(treatment: Treatment): Finding {
  // A duration in appointments puts no demand on the order of hours. Assessments are left out
  // below, so their hour can't break the round of the other acts.
  if (treatment.isRdvCareDurationType()) return null;
  const times = minutesOf(treatment.getNotDeletedTreatmentCares().filter((care) => !care.BDK));
  // Adds the time from each act to the next, going forward round the clock. The day is added
  // before the modulo because % keeps a negative sign: 17:00 then 08:00 gives (480 - 1020 + 1440)
  // % 1440 = 900 minutes. Two acts at the same hour add 0, and the first act is compared with
  // itself.
  const span = times.reduce(
    (total, time, i) => total + ((time - (times[i - 1] ?? time) + minutesADay) % minutesADay),
    0,
  );
  // Exactly 24 hours is already too much: 08:00, 20:00, 08:00 adds up to 1440 and would end on the
  // hour of the next day's first act.
  if (span < minutesADay) return null;
  const buttons = globals.KelmConfig.isInHtml
    ? "« Monter l'acte », « Descendre l'acte »,  « Modifier » ou « Enlever »"
    : "« Modifier » ou « Supprimer »";
  return failure(
    "",
    "Les heures des actes saisis doivent être consécutives sur 24h." +
      "\n\nPar exemple 8h, 12h, 18h ou bien 17h puis 8h si le traitement débute le soir." +
      `\n\nVeuillez corriger à l'aide des boutons ${buttons}.`,
    "Horaires incohérents",
  );
}

/** A duration in acts must fill exactly the dates that were chosen. */
function checkCalendarAgainstDuration(treatment: Treatment, context: TreatmentEditingContext): Finding {
  // Replaced intervals stay in the list marked as deleted, so they must go before the first one
  // tells the type and before the dates are counted.
  const dates = notDeleted(treatment.TreatmentIntervals);
  if (treatment.CareDurationType !== CareDurationType.Acts || dates[0]?.IntervalType !== CareIntervalType.CalendarDates)
    return null;
  const cares = treatment.getNotDeletedTreatmentCares();
  const actsADay = getSupportTreatmentCareCount(context, cares);
  // Without acts that count there is nothing to compare, and the divisions below would have a zero
  // divisor.
  if (actsADay === 0) return null;

  // The first act entered that has an hour opens the day; acts with an earlier hour belong to the
  // following morning. With 18:00 then 08:00, one act falls on the first day and one on the
  // morning after. If no act has an hour, firstTime is 0 and nothing can be earlier.
  const { CareDuration: duration } = treatment;
  const [firstTime = 0] = minutesOf(cares);
  const nextMorning = cares.filter(({ Hour }) => Hour && Dates.getMinutesOfTheDay(Hour) < firstTime);
  const actsOnFirstDay = actsADay - getSupportTreatmentCareCount(context, nextMorning);
  // Rounded up, as a started day needs its date too: 5 acts at 2 a day need 3.
  const needed = Math.ceil(duration / actsADay);
  const fitting = dates.length * actsADay;
  // From an evening on, the acts reach one more day, whose date may be chosen or not.
  const fewest = nextMorning.length ? needed - 1 : needed;
  // The first date takes only its own acts and the rest fill whole days. Ten acts from an evening
  // on allow 1 + ceil(9 / 2) = 6 dates at most and 4 at least. Without a morning after, the
  // formula comes to the same number as needed, so the count must match exactly.
  const most = 1 + Math.ceil((duration - actsOnFirstDay) / actsADay);
  if (dates.length >= fewest && dates.length <= most) return null;
  // Both ways out offered satisfy this check: for 10 acts on 4 dates at 2 a day, either 5 dates or
  // 4 × 2 = 8 acts.
  if (dates.length < fewest) {
    return failure(
      "CareDuration",
      `Le nombre de dates (${dates.length}) de passage sélectionnées n'est pas suffisant pour exécuter les ${duration} actes à raison de ${counted(cares.length, "acte")} par jour.` +
        `\n\nVeuillez sélectionner ${needed} dates de passage ou indiquer une durée de ${counted(fitting, "acte")}.`,
      "Nombre de dates de passage incohérent",
    );
  }
  // Reached only with more dates than the acts can fill, such as 6 dates for 10 acts at 2 a day
  // from the morning on: 12 acts or 5 dates would agree.
  return failure(
    "CareDuration",
    `Le nombre d'actes (${duration}) à exécuter est insuffisant pour honorer les ${dates.length} dates de passage sélectionnées.` +
      `\n\nVeuillez indiquer une durée de ${fitting} actes ou ne sélectionner que ${counted(needed, "date")} de passage.`,
    "Durée incohérente",
  );
}
