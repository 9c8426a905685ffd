import { equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";
import { getCalendarDates } from "./passages.js";

/** An act may end after its sessions were planned. Those stay, but it gets no new ones. */
export function validateActsInForce(treatment: Treatment): Finding {
  const cares = treatment.getNotDeletedTreatmentCares();
  const readingDate = treatment.getCareInfoRefDate();
  const canBeRead = cares.every(({ ngap }) => !ngap || ngap.isInForce(readingDate));
  for (const { BDK, ngap } of cares) {
    if (!ngap) continue;
    const days = BDK ? [BDK.InvoicingDate] : [treatment.CareBeginDate, ...getNewDates(treatment, ngap)];
    // The rules of all acts are read on one day.
    if (!canBeRead) days.push(treatment.getFirstCareDate());
    const outside = days.find((day) => !Dates.isNullOrEmpty(day) && !ngap.isInForce(day));
    if (outside) return refuse(ngap, outside);
  }
  return null;
}

/** Only the editor of a treatment chooses dates and acts, and it remembers those that were stored. */
function getNewDates(treatment: Treatment, { Id }: Ngap): Date[] {
  const { treatmentIntervalCache: storedSessions, ngapIdCache: storedActs } = treatment;
  if (!storedSessions) return [];
  const dates = getCalendarDates(treatment);
  if (!storedActs?.includes(Id)) return dates;
  const isStored = (date: Date) =>
    storedSessions.some(({ PassingDate }) => PassingDate && equalsDatePart(PassingDate, date));
  return dates.filter((date) => !isStored(date));
}

function refuse(ngap: Ngap, day: Date) {
  const nearest = ngap.toDayInForce(day);
  const limit = `${nearest < day ? "que jusqu'au" : "qu'à partir du"} ${Dates.getDefaultDateText(nearest)}`;
  return failure(
    "TreatmentCares",
    `L'acte <strong>${escapeText(ngap.NgapName)}</strong> ne peut pas être exécuté le <strong>${Dates.getDefaultDateText(day)}</strong>, car il n'est applicable ${limit}.` +
      "\n\nVeuillez sélectionner une autre date ou un autre acte.",
    "Acte non applicable",
  );
}
