import { equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";
import { getCalendarDates } from "./passages.js";

/** An act may end after its sessions were planned. Those stay, but it gets no new ones. */
export function validateActsInForce(treatment: Treatment): Finding {
  const days = [treatment.CareBeginDate, ...getNewDates(treatment)];
  const findOutside = ({ BDK, ngap }: TreatmentCare) =>
    (BDK ? [BDK.InvoicingDate] : days).flatMap((day) =>
      !ngap || Dates.isNullOrEmpty(day) || ngap.isInForce(day) ? [] : { ngap, day },
    );
  const [outside] = treatment.getNotDeletedTreatmentCares().flatMap(findOutside);
  return outside ? refuse(outside.ngap, outside.day) : null;
}

/** Only the editor of a treatment chooses dates, and it remembers those that were stored. */
function getNewDates(treatment: Treatment): Date[] {
  const stored = treatment.treatmentIntervalCache;
  const isNew = (date: Date) => !stored?.some(({ PassingDate }) => PassingDate && equalsDatePart(PassingDate, date));
  return stored ? getCalendarDates(treatment).filter(isNew) : [];
}

function refuse(ngap: Ngap, day: Date) {
  const nearest = ngap.toDayInForce(day);
  const limit = `${nearest < day ? "jusqu'au" : "à partir du"} ${Dates.getDefaultDateText(nearest)}`;
  return failure(
    "TreatmentCares",
    `L'acte <strong>${escapeText(ngap.NgapName)}</strong> ne peut pas être exécuté le <strong>${Dates.getDefaultDateText(day)}</strong>, car il n'est applicable que ${limit}.` +
      "\n\nVeuillez sélectionner une autre date ou un autre acte.",
    "Acte non applicable",
  );
}
