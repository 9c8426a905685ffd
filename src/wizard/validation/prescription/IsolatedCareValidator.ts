/*
 * Refuses a prescription of isolated acts that would take more than one visit, and lets everything
 * through when IsolatedCare is off. At prescription level the number of treatments is judged
 * first; a sole treatment then has its duration checked and, if that holds, its times of day. The
 * way a duration is judged depends on its type: by dates, by acts per passage or by sessions.
 * Helpers return null or a success where nothing is exceeded, so the first problem found is the
 * one reported.
 */
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import type { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { equalsDatePart, toTime } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import { getSupportTreatmentCareCount } from "../../../records/acts/lookups/codeLists.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, success } from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";

/** A prescription of isolated acts, as a tele-consultation always is, covers a single visit. */
export class IsolatedCareValidator extends InputsValidator {
  /**
   * The context serves only to count the support acts when a duration is given in acts.
   */
  constructor(
    mode: PrescriptionValidationInputsMode,
    private readonly treatmentEditingContext: TreatmentEditingContext,
    allowPrescriptionInfos = false,
  ) {
    super(mode, allowPrescriptionInfos);
  }

  /** The caller adds the note, which names the treatment. */
  validateTreatmentIsolatedCare(treatment: Treatment, prescription: Prescription): InputsValidationResult {
    if (!prescription.IsolatedCare) return this._keep(success());
    // A null from checkDuration means that the duration holds, and only then are the times looked
    // at. A treatment wrong on both counts reports its duration.
    return this._keep(checkDuration(treatment, this.treatmentEditingContext) ?? checkHours(treatment));
  }

  validatePrescriptionIsolatedCare(prescription: Prescription): InputsValidationResult {
    // The first two are enough to tell none, one and several apart. Deleted treatments are already
    // left out.
    const [treatment, another] = prescription.getNotDeletedTreatments();
    if (!prescription.IsolatedCare || !treatment) return this._keep(success());
    const result = another
      ? refuseSeveralTreatments(prescription)
      : this.validateTreatmentIsolatedCare(treatment, prescription);
    // The note is added here for either kind of failure, because the check of a single treatment
    // leaves it to its caller.
    return this._keep(this._completeInvalidMessageWithPrescriptionInfos(result, prescription));
  }
}

/**
 * A missing begin or end can't exceed the limit and passes. Hours are ignored: from the 5th at
 * 08:00 to the 5th at 18:00 is one day, while ending on the 6th is refused.
 */
function severalDays({ CareBeginDate: begin, CareEndDate: end }: Treatment): string | null {
  return Dates.isNullOrEmpty(begin) || Dates.isNullOrEmpty(end) || equalsDatePart(begin, end) ? null : "1 jour.";
}

/** Increases and travel allowances don't count as acts. */
function severalPassages(treatment: Treatment, context: TreatmentEditingContext): string | null {
  // For this type of duration, CareDuration is a number of acts, not of days.
  const { CareDuration: acts } = treatment;
  const perPassage = getSupportTreatmentCareCount(context, treatment.getNotDeletedTreatmentCares());
  // With two support acts at each visit, a duration of 2 passes and one of 4 is refused as 2
  // passages.
  if (acts <= perPassage) return null;
  // Without any support act perPassage is 0; raising the divisor to 1 avoids a division by zero
  // and makes 4 acts give 4 passages.
  return `1 passage.\nOr, la durée indiquée de ${acts} actes génère ${Math.floor(acts / Math.max(perPassage, 1))} passages.`;
}

/** The limit that a treatment exceeds, as the end of a sentence. */
const exceededLimit = chooseBy<CareDurationType, string | null, [Treatment, TreatmentEditingContext]>(
  "KelmEnums.CareDurationType",
  {
    [CareDurationType.None]: severalDays,
    [CareDurationType.Unspecified]: severalDays,
    [CareDurationType.Days]: severalDays,
    [CareDurationType.Weeks]: severalDays,
    [CareDurationType.Months]: severalDays,
    [CareDurationType.Acts]: severalPassages,
    // Sessions need no dates or acts to be judged: a duration of 1 passes and 2 is refused.
    [CareDurationType.Rdvs]: ({ CareDuration }) => (CareDuration > 1 ? "1 séance." : null),
  },
);

function checkDuration(treatment: Treatment, context: TreatmentEditingContext): Finding {
  const limit = exceededLimit(treatment.CareDurationType, treatment, context);
  // Null means within the limit. Any text returned instead must finish the sentence below, after
  // "supérieure à", with its own full stop.
  if (limit === null) return null;
  return failure(
    "CareDuration",
    `La durée d'une prescription d'actes isolés ne peut pas être supérieure à ${limit}\n\nVeuillez corriger la durée ou sélectionnez « Actes en série ».`,
    "Durée incompatible avec « Actes isolés »",
  );
}

/**
 * Catches what the duration can't show: acts of one day entered at different times, such as 08:00
 * and 18:30.
 */
function checkHours(treatment: Treatment): InputsValidationResult {
  const hours = visitTimes(treatment).map((time) => formatDate(time, defaultHourFormat));
  // No time at all passes just as a single one does, so acts without an hour are never a reason to
  // refuse.
  if (hours.length < 2) return success();
  return failure(
    "CareDuration",
    "Une prescription d'<strong>actes isolés</strong> ne peut <strong>pas</strong> avoir <strong>plusieurs horaires</strong> de passages." +
      `\nLes <strong>horaires</strong> de passages <strong>saisis</strong> sont : <strong>${hours.join(", ")}</strong>` +
      "\n\n<strong>Saisissez le même horaire</strong> de passage pour tous les actes <strong>ou sélectionnez « Actes en série »</strong>.",
    "Horaires incompatibles avec « Actes isolés »",
  );
}

/** Where a treatment is counted in sessions, its planned dates carry the times. */
function visitTimes(treatment: Treatment): Date[] {
  // Either source leaves out deleted entries, so a deleted act at 09:00 doesn't add a second time.
  const instants = treatment.isRdvCareDurationType()
    ? notDeleted(treatment.TreatmentIntervals).map(({ PassingDate }) => PassingDate)
    : treatment.getNotDeletedTreatmentCares().map(({ Hour }) => Hour);
  // Empty instants are dropped first. The day is removed before duplicates are, otherwise 08:00 on
  // two dates would count as two times. Sorting comes last, for the list shown in the message.
  return orderBy(distinct(instants.flatMap((instant) => (instant ? [toTime(instant)] : []))), (time) => time);
}

function refuseSeveralTreatments(prescription: Prescription): InputsValidationResult {
  // Both wordings stand for the same refusal; only the kind of prescription named in the message
  // and title differs.
  const [kind, name] = prescription.isRemoteInspection()
    ? ["en télé-consultation", "Télé-consultation"]
    : ["concernant des actes isolés", "Actes isolés"];
  const message = `Une prescription ${kind} ne peut pas avoir plusieurs traitements`;
  return failure("", message, `Nombre de traitements incompatible avec « ${name} »`);
}
