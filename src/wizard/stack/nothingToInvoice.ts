/*
 * Words the messages for a run that finds nothing to invoice. One asks whether to archive the
 * appointments that remain, with a reason for each period, and the other states that there are
 * none. Both only build text; showing it and acting on the answer is left to the caller.
 */
import { eSpecialityCodeHelper } from "../../codes/people/professionals/eSpecialityCodeHelper.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import { plural } from "../../foundation/texts/plural.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import type { InvoicableRdvPeriodInfo } from "../../invoicing/referenceData/summaries/InvoicableRdvPeriodInfo.js";
import { countRdvs } from "../../invoicing/referenceData/summaries/periods.js";
import { getPatientSummaryMessage } from "../../records/invoices/InvoicingHelper.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { PrescriptionQueryInfo } from "../workflows/queries/PrescriptionQueryInfo.js";

/** What keeps the appointments of each period from being invoiced. */
const reasons = {
  // The two plurals are independent: one appointment with two professionals gives "associé à
  // plusieurs PS fictifs".
  InvoicableFictionalRdvPeriodInfo: ({ RdvCount, HpExecuteIds: { length: hps } }) =>
    `associé${plural(RdvCount)} à ${hps > 1 ? "plusieurs" : "un"} PS fictif${plural(hps)}`,
  InvoicableArchivedRdvPeriodInfo: () => "durant l'absence du patient",
  InvoicablePastDeathDateRdvPeriodInfo: () => "au-delà de la date de décès du patient",
  InvoicableNotDoneRdvPeriodInfo: ({ RdvCount }) =>
    `non réalisé${plural(RdvCount)} ou non renseigné${plural(RdvCount)}`,
  // For other specialities the reason is null. The period then still counts as remaining, but gets
  // no line in the question.
  NotInvoicableNotArchivedRdvPeriodInfo: ({ RdvCount }) =>
    eSpecialityCodeHelper.isSpecialityCodes(eSpecialityCodeHelper.likeKineSpecialityCodes)
      ? `BDK non facturable${plural(RdvCount)}`
      : null,
} satisfies Record<string, (period: InvoicableRdvPeriodInfo) => string | null>;

/** The question whether to archive the appointments that can't be invoiced, or null where there are none. */
export function describeRemainingRdvs(summary: InvoicablePrescriptionSummaryInfo): string | null {
  // The order of the keys in `reasons` is the order of the lines. A period that is absent or has a
  // count of zero is left out.
  const remaining = (Object.keys(reasons) as (keyof typeof reasons)[]).flatMap((name) => {
    const period = summary[name];
    return period?.RdvCount ? [{ period, reason: reasons[name](period) }] : [];
  });
  if (!remaining.length) return null;
  // A single period continues the sentence, as in "Mais il reste 3 rendez-vous"; several become a
  // list after a colon.
  const [colon, bullet] = remaining.length > 1 ? [" : ", "\n- "] : ["", ""];
  const lines = remaining.map(({ period, reason }) =>
    reason ? `${bullet}${period.RdvCount} rendez-vous ${reason}.` : "",
  );
  // These appointments are left out of the plural by identity, so the period must be the summary's
  // own object and not a copy. With one fictional appointment and four of these, the count is 1
  // and the ending stays singular.
  const cares = remaining
    .map(({ period }) => period)
    .filter((it) => it !== summary.NotInvoicableNotArchivedRdvPeriodInfo);
  const ending = plural(countRdvs(cares));
  const patient = summary.InvoicablePatientInfo;
  return (
    `Il n'existe plus d'actes en attente de facturation.\n\nMais il reste ${colon}${lines.join("")}` +
    (patient ? getPatientSummaryMessage(patient.getPatientFriendlyFullName()) : "") +
    `\n\nDésirez-vous le${ending} marquer comme non facturé${ending} pour archiver la prescription ?`
  );
}

/**
 * For a prescription limited to 31 March 2021, the text ends in "pour la prescription au
 * 31/03/2021." Without a limit, the date is left out.
 */
export function describeNoRdv(query: PrescriptionQueryInfo, patient: Patient | null | undefined): string {
  // The name is escaped because the message is shown as markup, where its line breaks become tags.
  const name = patient ? ` ${escapeText(patient.getFullName())}` : "";
  const subject = query.isActionOnPatient() ? `le patient${name}` : "la prescription";
  const limit = Dates.isNullOrEmpty(query.LimitDateTime) ? "" : ` au ${formatDate(query.LimitDateTime, "dd/MM/yyyy")}`;
  return `Il n'existe pas de rendez-vous à facturer pour ${subject}${limit}.`;
}
