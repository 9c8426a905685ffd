/*
 * Turns the treatments of a prescription into appointments in two stages. A treatment first
 * becomes a list of passages, each an act with its date and time, either from its dated intervals
 * or by running a series through its rhythm. Each passage then joins the appointment of that
 * patient at that time, or opens a new one. The growing list passes from treatment to treatment,
 * which is how they come to share appointments. The holidays must already be loaded in the
 * context.
 */
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { RdvCareLocationTypeHelper } from "../../../codes/prescriptions/RdvCareLocationType.js";
import { datePart, equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { Rdv } from "../../../records/planning/Rdv.js";
import { RdvTreatmentCare } from "../../../records/planning/RdvTreatmentCare.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { RdvsBuilderContext } from "./RdvsBuilderContext.js";
import { addTime, minutesOf, rhythmOf } from "./rhythms.js";

type Passage = readonly [dateTime: Date, care: TreatmentCare];

/** Lays out the appointments of treatments as the server does. The acts of a patient at one time share one. */
export class RdvsBuilder {
  constructor(private readonly context: RdvsBuilderContext) {}

  /** The existing appointments, which may receive more acts, and then the new ones. */
  createRdvs(prescription: Prescription, existing: readonly Rdv[]): Rdv[] {
    return notDeleted(prescription.Treatments).reduce(
      (rdvs, treatment) => this.createRdvsForTreatment(prescription, treatment, rdvs),
      [...existing],
    );
  }

  createRdvsForTreatment(prescription: Prescription, treatment: Treatment, existing: readonly Rdv[]): Rdv[] {
    // The array is copied, but the appointments in it are not: an existing one that receives an
    // act is changed for the caller too.
    const rdvs = [...existing];
    const passages = treatment.isRdvCareDurationType() ? this.datedPassages(treatment) : this.series(treatment);
    for (const [dateTime, care] of passages) {
      // Built before the search because its patient and time are what is compared. It is dropped
      // when a known appointment matches.
      const rdv = newRdv(dateTime, prescription, treatment);
      const known = this.getCorrespondingHealthRdv(rdv, rdvs);
      if (!known) rdvs.push(rdv);
      this.addRtc(known ?? rdv, care);
    }
    return rdvs;
  }

  getCorrespondingHealthRdv(rdv: Rdv, rdvs: readonly Rdv[]): Rdv | null {
    // The professional isn't compared. An act of another treatment at the same time joins the
    // appointment, which keeps the professional and the care location of the treatment that opened
    // it.
    const isSame = (other: Rdv) => other.PatientId === rdv.PatientId && isSameValue(other.RdvDateTime, rdv.RdvDateTime);
    return singleOrDefault(rdvs, null, isSame);
  }

  addRtc(rdv: Rdv, care: TreatmentCare): void {
    const link = new RdvTreatmentCare();
    link.Id = Guid.newGuid();
    link.RdvId = rdv.Id;
    link.Rdv = rdv;
    link.TreatmentCareId = care.Id;
    // A new array is assigned instead of pushing to the old one, and it also covers an appointment
    // that has no acts yet.
    rdv.RdvTreatmentCares = [...(rdv.RdvTreatmentCares ?? []), link];
  }

  /** Whether a visit may take place on the date. */
  checkHoliday(treatment: Treatment, date: Date, isBeginDayExempt: boolean): boolean {
    // In a series that starts on Sunday 07/03 the first day is accepted even if care on holidays
    // is not allowed. Dated passages pass false and get no such exemption.
    if (isBeginDayExempt && equalsDatePart(date, treatment.CareBeginDate)) return true;
    return treatment.CareOnPublicHoliday || !this.context.isHoliday(date);
  }

  /** A treatment that is counted in appointments has their times in its intervals, not in its acts. */
  private datedPassages(treatment: Treatment): Passage[] {
    // Each date is combined with each act: one date at 15:00 with acts at 08:00 and 09:00 gives
    // two passages at 15:00, which then share one appointment.
    return notDeleted(treatment.TreatmentIntervals).flatMap(({ PassingDate }) => {
      const date = requireDate(PassingDate);
      // A forbidden date stops the layout instead of being skipped, unlike in a series, where the
      // rhythm looks for another day.
      if (!this.checkHoliday(treatment, date, false)) {
        throw new InvalidOperationException("Le passage les dimanches et jours fériés n'est pas autorisé.");
      }
      return treatment.getNotDeletedTreatmentCares().map((care): Passage => [date, care]);
    });
  }

  /** Goes round the acts in their order. The first is given on the begin date, whatever day that is. */
  private series(treatment: Treatment): Passage[] {
    const cares = orderBy(treatment.getNotDeletedTreatmentCares(), (care) => care.LineNumber);
    const rhythm = rhythmOf(treatment, (day) => this.checkHoliday(treatment, day, true));
    const isCountedInActs = treatment.CareDurationType === CareDurationType.Acts;
    // Has to come before the loop, which has no other way out than an act that is no longer due.
    this.checkCares(cares, isCountedInActs);
    const passages: Passage[] = [];
    // The time of the begin date is dropped, since each act brings its own hour.
    let day = datePart(requireDate(treatment.CareBeginDate));
    let supportCount = 0;
    for (;;) {
      for (const [index, care] of cares.entries()) {
        // The last passage of the list, also when a new round starts, so the first act of a round
        // is compared with the last act of the round before.
        const previous = passages.at(-1)?.[1];
        if (previous && beginsAnotherDay(care, previous)) day = rhythm.nextDay(day);
        const dateTime = addTime(day, care.Hour);
        const allowance = this.context.findAllowance(care.AllowanceCode);
        // The increases that follow the last act of the count still go with it.
        const isDue = isCountedInActs
          ? supportCount < treatment.CareDuration || (index > 0 && allowance?.isSupport() === false)
          : rhythm.end !== null && dateTime <= rhythm.end;
        // The first passage is kept without a test. With no end date and acts at 08:00 and 18:00,
        // the 08:00 act is laid out, the 18:00 one is not due, and the series stops with one
        // visit.
        if (previous && !isDue) return passages;
        passages.push([dateTime, care]);
        // Only support acts use up the count. With a duration of 2 and an AMI followed by an MCI,
        // the second AMI brings the count to 2, its MCI still goes with it, and the third AMI ends
        // the series.
        if (allowance?.isSupport()) supportCount++;
      }
    }
  }

  /** Such a series would never end. */
  private checkCares(cares: readonly TreatmentCare[], isCountedInActs: boolean): void {
    if (!cares.length) throw new InvalidOperationException("Le traitement ne contient aucun acte.");
    // Without a support act the count would stay at 0, below the duration, in every round. Without
    // acts, the inner loop would have nothing to return from.
    if (isCountedInActs && !cares.some((care) => this.context.findAllowance(care.AllowanceCode)?.isSupport())) {
      throw new InvalidOperationException("Un traitement compté en actes doit contenir un acte support.");
    }
  }
}

function beginsAnotherDay(care: TreatmentCare, previous: TreatmentCare): boolean {
  const minutesLater = minutesOf(care.Hour) - minutesOf(previous.Hour);
  return minutesLater < 0 || (minutesLater === 0 && (care.LineNumber ?? 0) <= (previous.LineNumber ?? 0));
}

function requireDate(date: Date | null | undefined): Date {
  if (Dates.isNullOrEmpty(date)) throw new InvalidOperationException("Il manque une date de passage au traitement.");
  return date;
}

function newRdv(dateTime: Date, prescription: Prescription, treatment: Treatment): Rdv {
  const rdv = new Rdv();
  rdv.Id = Guid.newGuid();
  rdv.PatientId = prescription.PatientId;
  rdv.Patient = prescription.Patient;
  rdv.HpExecuteId = treatment.CareBeginHpId;
  // May be missing when the treatment holds only the identifier, so callers that need the
  // professional have to fill it in before the layout.
  rdv.HpExecute = treatment.CareBeginHp;
  rdv.RdvDateTime = dateTime;
  // The helper takes a list, but only the treatment that opens the appointment is given to it.
  rdv.CareLocation = RdvCareLocationTypeHelper.determineFromCareLocations([treatment]);
  return rdv;
}
