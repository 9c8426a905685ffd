/*
 * Looks for an overlap between a patient's absences and the periods in which treatments take
 * place, and words the first one found as a French sentence. Each treatment is turned into periods
 * from its chosen dates or its date range, usually widened by the hours of its acts. These periods
 * are compared with the absence, and the matching pair is formatted as plain text or markup.
 * Incomplete treatments mostly yield no period, but sessions with another rhythm than calendar
 * dates raise an exception.
 */
import { KindType } from "../../../codes/people/patients/KindType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { addMinutes, datePart, setNewTime } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { InstantPeriod } from "../../../foundation/objects/InstantPeriod.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Absence } from "../../../records/people/patients/Absence.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { getAgendaSlotMinutes } from "../../../records/planning/agendaSlot.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

type EditingMode = ePrescriptionEditingMode | null | undefined;

/**
 * Tells of the first absence that falls into a treatment, or null. The markup follows "Pour info, ".
 * This comes before the validation, so treatments may still be incomplete.
 */
export function getAbsenceInTreatmentPeriodMessage(
  patient: Patient,
  treatments: readonly Treatment[],
  editingMode: EditingMode,
  isHtml = false,
): string | null {
  // Absences form the outer loop, so their order in the patient's list decides which one is
  // reported, ahead of the order of the treatments.
  for (const absence of patient.Absences ?? []) {
    for (const treatment of notDeleted(treatments)) {
      const period = periodsOf(treatment, editingMode).find((other) => meets(absence, other));
      if (period) return describe(patient, absence, period, isHtml);
    }
  }
  return null;
}

function periodsOf(treatment: Treatment, editingMode: EditingMode): InstantPeriod[] {
  const intervals = notDeleted(treatment.TreatmentIntervals);
  // Deleted intervals are already gone, so a former daily rhythm doesn't matter. every() is true
  // for an empty list: sessions without intervals yield no period instead of an exception.
  const isByDates = intervals.every(({ IntervalType }) => IntervalType === CareIntervalType.CalendarDates);
  // Sorting makes the caller's find() stop at the earliest date that meets the absence.
  const dates = orderBy(intervals.flatMap(({ PassingDate }) => (Dates.isNullOrEmpty(PassingDate) ? [] : PassingDate)));
  if (treatment.isRdvCareDurationType()) {
    if (!isByDates) throw new Exception("Un traitement par séance doit contenir une répétition par date.");
    // A session's date carries its own hour, so the hours of the acts aren't used here.
    return dates.map((date) => new InstantPeriod(date, addMinutes(date, getAgendaSlotMinutes())));
  }
  // Each date is a period of its own, so an absence that falls between two chosen dates isn't
  // reported. The length must be tested because isByDates is also true without intervals, and such
  // a treatment has to go on to its date range.
  if (isByDates && intervals.length > 0) return dates.map((date) => withCareHours(treatment, date, date));

  const { CareBeginDate: begin, CareEndDate } = treatment;
  if (Dates.isNullOrEmpty(begin)) return [];
  // Without an end date the cares last one day.
  const end = Dates.isNullOrEmpty(CareEndDate) ? begin : CareEndDate;
  // The appointments of a stored prescription may have been moved in the agenda, so its hours prove nothing.
  const isStored = editingMode === ePrescriptionEditingMode.EditPrescription;
  return [isStored ? new InstantPeriod(begin, end) : withCareHours(treatment, begin, end)];
}

/** From the first passage of one day to the end of the last passage of the other; whole days where no act has an hour. */
function withCareHours(treatment: Treatment, firstDay: Date, lastDay: Date): InstantPeriod {
  const hours = orderBy(treatment.getNotDeletedTreatmentCares().flatMap((care) => care.getTimeOfDay() ?? []));
  const [earliest, latest] = [hours[0], hours.at(-1)];
  // Both values are changed in place below, and for a chosen date both parameters are the same
  // Date. They must therefore be distinct objects, apart from the treatment's own dates.
  const [begin, end] = [datePart(firstDay), datePart(lastDay)];
  if (!earliest || !latest) {
    Dates.setToEndOfDayHours(end);
    return new InstantPeriod(begin, end);
  }
  setNewTime(begin, earliest);
  setNewTime(end, latest);
  // An hour marks the start of a passage, so one agenda slot is added for the last. Acts at 08h00
  // and 18h00 with slots of 30 minutes give 08h00 to 18h30.
  return new InstantPeriod(begin, addMinutes(end, getAgendaSlotMinutes()));
}

/** An absence that only touches the period doesn't meet it. */
function meets({ StartDateTime: start, EndDateTime: end }: Absence, period: InstantPeriod): boolean {
  if (Dates.isNullOrEmpty(start)) return false;
  // Both comparisons are strict, so an absence that ends at 08h00 doesn't meet cares that begin at
  // 08h00. An absence without an end goes on indefinitely.
  return start < period.endDate && (Dates.isNullOrEmpty(end) || end > period.beginDate);
}

const moment = (date: Date | null | undefined) => (date ? formatDate(date, "dd/MM/yyyy à HH'h'mm") : "");

function describe(patient: Patient, absence: Absence, period: InstantPeriod, isHtml: boolean): string {
  // Escaping applies to the name and the reason alone, before bold adds its tags; escaping the
  // finished sentence would destroy the markup.
  const typed = (text: string) => (isHtml ? escapeText(text) : text);
  const bold = (text: string) => (isHtml ? `<strong>${text}</strong>` : text);
  // In markup the parts are joined without a separator, so the space that ends the period and the
  // absence is what keeps the words apart.
  const lineBreak = isHtml ? "" : "\n";
  const feminine = patient.KindType === KindType.Miss || patient.KindType === KindType.Mrs ? "e" : "";
  const { StartDateTime: start, EndDateTime: end } = absence;
  const absent = Dates.isNullOrEmpty(end) ? `depuis le ${moment(start)}` : `du ${moment(start)} au ${moment(end)}`;
  return [
    `${isHtml ? "un" : "Un"} traitement de la prescription se déroule ${bold(`du ${moment(period.beginDate)} au ${moment(period.endDate)} `)}`,
    `alors que ${bold(typed(patient.getFriendlyFullName()))} est absent${feminine} ${bold(`${absent} `)}`,
    `pour le motif suivant : ${typed(absence.getFullReason())}`,
  ].join(lineBreak);
}
