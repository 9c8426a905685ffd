import { equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";
import { getCalendarDates } from "./passages.js";

/** An act may end after its sessions were planned. Those stay, but it gets no new ones. */
export function validateActsInForce(treatment: Treatment): Finding {
  const acts = treatment.getNotDeletedTreatmentCares().flatMap(({ BDK, ngap }) => (ngap ? { BDK, ngap } : []));
  const readingDate = treatment.getCareInfoRefDate();
  // The rules of all acts are read on one day.
  const common = acts.every(({ ngap }) => ngap.isInForce(readingDate)) ? [] : [treatment.getFirstCareDate()];
  const [outside] = acts.flatMap(({ BDK, ngap }) => {
    const days = BDK ? [BDK.InvoicingDate] : [treatment.CareBeginDate, ...getNewDates(treatment, ngap)];
    return [...days, ...common].flatMap((day) =>
      Dates.isNullOrEmpty(day) || ngap.isInForce(day) ? [] : { ngap, day },
    );
  });
  return outside ? refuse(outside.ngap, outside.day) : null;
}

/** Only the editor of a treatment chooses dates and acts, and it remembers those that were stored. */
function getNewDates(treatment: Treatment, { Id }: Ngap): Date[] {
  const { treatmentIntervalCache: stored, ngapIdCache: storedActs } = treatment;
  const isNew = (date: Date) =>
    !storedActs?.includes(Id) || !stored?.some(({ PassingDate }) => PassingDate && equalsDatePart(PassingDate, date));
  return stored ? getCalendarDates(treatment).filter(isNew) : [];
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
