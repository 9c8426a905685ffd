/*
 * Takes one edited treatment through three steps: its general check, the check of its planning,
 * and a question before a replanning that would delete appointments marked as done. The steps
 * report through callbacks, since the last one may have to wait for a dialog. The planning check
 * itself shows nothing: it compares the treatment and the choices made on the screen with ordered
 * tables of gaps, and the first gap that holds becomes the failure. For physiotherapists the list
 * of cares is put together again before the steps, so that they work on what was edited.
 */
import { eSpecialityCodeHelper } from "../../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { CareIntervalType } from "../../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionSavingMode } from "../../../../codes/prescriptions/ePrescriptionSavingMode.js";
import { PrescriptionValidationInputsModeHelper } from "../../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { formatDate } from "../../../../foundation/dates/formatDate.js";
import { replace } from "../../../../foundation/lists/editing.js";
import { all } from "../../../../foundation/lists/querying.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../../foundation/messages/MessageBoxButtons.js";
import { defaultHourFormat } from "../../../../foundation/objects/Values.js";
import { notDeleted } from "../../../../records/prescriptions/deletion.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../../records/prescriptions/treatments/Treatment.js";
import type { TreatmentIntervalConfig } from "../../../../records/prescriptions/treatments/TreatmentIntervalConfig.js";
import {
  type Finding,
  failure,
  questionBox,
  runSteps,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import { globals } from "../../../../shared.js";
import { isEnteredInSessions } from "../../../workflows/treatments/TreatmentHelper.js";
import type { PrescriptionInputsValidator } from "../PrescriptionInputsValidator.js";
import { checkTreatment, minutesOf } from "./treatments.js";

interface EditedTreatment {
  /**
   * The version being edited; checkTreatmentStep may rewrite its list of cares.
   */
  treatment: Treatment;
  /** As the server has it. */
  stored: Treatment | null | undefined;
  config: TreatmentIntervalConfig;
}

/** The check of a treatment, and what only its own screen is held to. */
export function checkTreatmentStep(
  validator: PrescriptionInputsValidator,
  edited: EditedTreatment,
  prescription: Prescription,
  callback: ValidateCallback,
): void {
  const { treatment } = edited;
  // Physiotherapists edit their acts and their assessments in two lists.
  if (eSpecialityCodeHelper.isLikeKine()) replace(treatment.TreatmentCares, [...treatment.actes, ...treatment.bdks]);
  // The question comes last, so that nobody has to confirm a replanning whose planning is then
  // refused.
  runSteps(
    [
      (report) => checkTreatment(validator, treatment, prescription, report),
      (report) => report(checkPlanning(validator, edited) ?? success()),
      (report) => confirmReplanning(edited, report),
    ],
    callback,
  );
}

function checkPlanning(validator: PrescriptionInputsValidator, { treatment, config }: EditedTreatment): Finding {
  const { CareBeginDate: begin } = treatment;
  // With the increase ticked and a begin date present, the Saturday rule alone decides, and the
  // tests below aren't reached.
  if (treatment.IncreaseOnFirstSaturday && !Dates.isNullOrEmpty(begin)) return checkSaturdayIncrease(treatment, begin);
  const isInvoicing = PrescriptionValidationInputsModeHelper.isForInvoicingLike(validator._inputsValidationMode);
  // A treatment planned by appointments needs at least one interval that isn't deleted, but just
  // in the modes that resemble invoicing. When merely saving, it may stay unplanned.
  if (isInvoicing && treatment.isRdvCareDurationType() && !hasRhythm(treatment)) {
    const message = "<strong>Planifiez</strong> au moins <strong>une séance</strong> avant de valider.";
    return failure("", message, "Aucune séance planifiée");
  }
  return isEnteredInSessions() ? checkKinePlanning(treatment, config) : null;
}

/**
 * As Date.getDay counts, with Sunday as 0 and in local time.
 */
const saturday = 6;

function checkSaturdayIncrease(treatment: Treatment, begin: Date): Finding {
  // The second text completes « Veuillez vérifier … », so it has to be a noun phrase.
  const refuse = (problem: string, toVerify: string) =>
    failure(
      "",
      `${problem}\n\nVeuillez vérifier ${toVerify} ou décochez la case « Majoration pour appel d'urgence... ».`,
      "Majoration pour appel d'urgence impossible",
    );
  if (begin.getDay() !== saturday) {
    return refuse(
      `La date de début du traitement du ${Dates.getDefaultDateText(begin)} n'est pas un Samedi.`,
      "cette date",
    );
  }
  const start = treatment.getSaturdayIncreaseStartTime();
  // Just the first value is looked at, so minutesOf has to give the earliest act first.
  const [first] = minutesOf(treatment.getNotDeletedTreatmentCares());
  // Compares minutes since midnight. If the increase started at 12:00, that is 720: a first act at
  // 11:30 gives 690 and is refused, one at 12:00 passes. The test for undefined is explicit
  // because midnight is 0 and has to be compared too; without a first value there is nothing to
  // refuse.
  if (first === undefined || first >= Dates.getMinutesOfTheDay(start)) return null;
  return refuse(
    `Pour appliquer la majoration d'urgence, le 1er acte doit être exécuté à partir de ${formatDate(start, defaultHourFormat)}.`,
    "votre saisie",
  );
}

/**
 * Deleted intervals can still be in the list, so the rhythm is read through this filter and not
 * from TreatmentIntervals directly.
 */
const rhythmOf = (treatment: Treatment) => notDeleted(treatment.TreatmentIntervals);

const hasRhythm = (treatment: Treatment): boolean => rhythmOf(treatment).length > 0;

/**
 * As the test says what is missing, true means a problem. It receives the config too, since some
 * gaps lie in the choices on the screen and not in the treatment.
 */
type Gap = readonly [
  holds: (treatment: Treatment, config: TreatmentIntervalConfig) => boolean,
  message: string,
  title: string,
];

const { IntervalInDays, AllDays, WeekDays, CalendarDates } = CareIntervalType;

/**
 * The flags are compared with true and false outright, so a choice that was left undefined
 * triggers neither gap.
 */
const gapsOfSingleSessions: readonly Gap[] = [
  [
    (_, config) => config.chooseDatesAgenda === false && config.isPlanned === true,
    "Sélectionnez un type de plannification",
    "Type de plannification requis",
  ],
  [
    (treatment, config) => config.chooseDatesAgenda === true && !hasRhythm(treatment),
    "Vous avez choisi de planifier des séances à partir de l'agenda, sélectionnez au moins une date",
    "Choix de date requis",
  ],
];

/**
 * Ordered from the kind of repetition to its details, so the message names the first thing to fill
 * in. The end date is required when the duration is unlimited and no interval is made of calendar
 * dates. The last gap holds when the cares are all assessments (BDK): one act among them is enough
 * to pass.
 */
const gapsOfRepeatedSessions: readonly Gap[] = [
  [
    (_, { mode }) => ![IntervalInDays, AllDays, WeekDays].includes(mode),
    "Sélectionnez un type de répétition",
    "Type de répétition requis",
  ],
  [(treatment) => !hasRhythm(treatment), "Sélectionnez un ou plusieurs jours de la semaine", "Jour de semaine requis"],
  [
    ({ CareBeginDate }) => Dates.isNullOrEmpty(CareBeginDate),
    "Sélectionnez une date de début",
    "Date de début requise",
  ],
  [
    (treatment) => treatment.getNotDeletedTreatmentCares().some(({ Hour }) => !Hour),
    "Sélectionnez une heure de séance",
    "Heure de la séance requise",
  ],
  [
    (treatment) =>
      treatment.isUnLimitedDurationCare() &&
      Dates.isNullOrEmpty(treatment.CareEndDate) &&
      !rhythmOf(treatment).some(({ IntervalType }) => IntervalType === CalendarDates),
    "Sélectionnez une date de fin",
    "Date de fin requise",
  ],
  [
    (treatment) => all(treatment.getNotDeletedTreatmentCares(), ({ BDK }) => BDK != null),
    "Sélectionnez un acte à exécuter dans le cas d'une répétition",
    "Acte à exécuter requis",
  ],
];

/** A choice that the screen never offered is neither true nor false, and requires nothing. */
export function checkKinePlanning(treatment: Treatment, config: TreatmentIntervalConfig): Finding {
  if (config.repeatedDate == null) return null;
  const gaps = config.repeatedDate ? gapsOfRepeatedSessions : gapsOfSingleSessions;
  // With repeatedDate and chooseDatesAgenda false and isPlanned true, the first gap of the single
  // sessions holds and gives « Type de plannification requis ».
  const gap = gaps.find(([holds]) => holds(treatment, config));
  return gap ? failure("", gap[1], gap[2]) : null;
}

/** A practice that only invoices the appointments marked as done would lose those marks. */
function confirmReplanning({ treatment, stored }: EditedTreatment, callback: ValidateCallback): void {
  // A new treatment has no stored version and so no appointments to lose. The comparison comes
  // last, once the setting shows that the marks matter.
  if (!stored || !globals.KelmConfig.invoicingParams?.InvoiceOnlyDoneRdv || !isReplanned(treatment, stored)) {
    callback(success());
    return;
  }
  showAndCallback(
    questionBox({
      title: "Replanification complète de l'ordonnance",
      message:
        "Attention, vous avez choisi de replanifier entièrement l'ordonnance: tous les RDV précédemment planifiés, y compris ceux marqués comme réalisés, seront supprimés. Confirmez-vous votre choix ?",
      buttons: MessageBoxButtons.YesNo,
      answers: { [DialogResult.Yes]: () => callback(success()), [DialogResult.No]: () => callback(silentFailure()) },
    }),
  );
}

function isReplanned(treatment: Treatment, stored: Treatment): boolean {
  const isInSessions = treatment.isRdvCareDurationType() && stored.isRdvCareDurationType();
  // Going from 3 intervals to 5 counts as adding sessions and raises no question. Going from 3 to
  // 2, or keeping 3 with other dates, is left to the comparison below.
  const addsSessions = isInSessions && rhythmOf(treatment).length > rhythmOf(stored).length;
  // One version that generates appointments is enough, but the stored one must have had a rhythm,
  // or there would be no planning to replace.
  return (
    (treatment.willGenerateRdvs() || stored.willGenerateRdvs()) &&
    !addsSessions &&
    hasRhythm(stored) &&
    treatment.isRdvsBuildDatasDifferent(stored, ePrescriptionSavingMode.EditPrescription)
  );
}
