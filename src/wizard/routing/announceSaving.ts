/*
 * Tells the user in one notice how many visits a save has planned, then decides what happens
 * before the run goes on. When the current treatment holds an unsent agreement, the first datum
 * that the request lacks is shown in a box; with nothing lacking and a single request, the
 * printing options open. Each of the three branches passes the callback on once, so the caller
 * resumes after the box, after the printing options, or at once.
 */
import { RiskType } from "../../codes/amo/RiskType.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { Period } from "../../invoicing/referenceData/summaries/periods.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../shared.js";

/** On a web page: tells what a save has planned, and offers to print the request for a prior agreement. */
export function announceSaving(context: InvoiceStepContext, period: Period, callback: () => void): void {
  // One new prescription among them is enough for the wording of a creation; an empty list counts
  // as an edit.
  const isEdit = context.treatments.every((prescription) => !prescription.isNew());
  globals.TheNotifier.info(`${isEdit ? "Modification" : "Prescription"} enregistrée : ${describeRdvs(period, isEdit)}`);

  const prescription = context.currentTreatment;
  // Undefined means that there is no unsent agreement, whereas null is one without an identifier
  // yet. With A0 and A1, anotherId is set and no printing is offered.
  const [agreementId, anotherId] = getUnsentAgreementIds(prescription);
  const missing = agreementId === undefined ? null : findMissingDatum(prescription);
  const printer = globals.kelm?.printing?.PrintHelper;
  if (missing) {
    const title = "Impression de l'accord préalable";
    showAndCallback(missing, title, MessageBoxButtons.Ok, MessageBoxIcon.Information, () => callback());
  } else if (agreementId !== undefined && anotherId === undefined && printer?.showAskPrintEntPreOptions) {
    // One request covers all the acts that have none yet.
    const savedId = prescription.Id ?? period?.PrescriptionIds[0] ?? null;
    // The prescription's own identifier goes before the period's list, whose first entry may be
    // another prescription.
    printer.showAskPrintEntPreOptions(savedId, agreementId, callback, callback);
  } else callback();
}

function describeRdvs(period: Period, isEdit: boolean): string {
  // A missing period and a count of zero both end here, before the dates are read.
  if (!period?.RdvCount) return "Aucun nouveau rendez-vous créé.";
  // An edit drops the verb: "3 rendez-vous créés" instead of "3 rendez-vous ont été créés".
  const [verb, created] = period.RdvCount > 1 ? ["ont été ", "créés"] : ["a été ", "créé"];
  const [begin, end] = [period.PeriodBegin, period.PeriodEnd].map((day) => (day ? formatDate(day, "dd/MM/yyyy") : ""));
  return `${period.RdvCount} rendez-vous ${isEdit ? "" : verb}${created} sur la période du ${begin} au ${end}.`;
}

/** Only where the user has said that it isn't sent yet. */
function getUnsentAgreementIds(prescription: Prescription): (string | null)[] {
  const cares = prescription.getNotDeletedTreatments().flatMap((treatment) => treatment.getNotDeletedTreatmentCares());
  // The strict comparison leaves out an agreement whose answer is still null.
  const ids = cares.flatMap(({ AgreementRequired, TreatmentCareAgreement: agreement }) =>
    AgreementRequired && agreement?.agreementSent === false ? [agreement.Id] : [],
  );
  // Acts that share an agreement count once.
  return [...new Set(ids)];
}

const needed = "nécessaire pour établir la demande d'accord préalable.";

/**
 * The order matters: a single box is shown, for the first datum found missing.
 */
const requiredData: readonly [isMissing: (prescription: Prescription) => boolean, message: string][] = [
  [
    ({ PrescriptionDate }) => Dates.isNullOrEmpty(PrescriptionDate),
    `La date de prescription n'a pas été saisie dans la prescription.<br/><br/>Elle est ${needed}`,
  ],
  [
    ({ PrescriberId }) => PrescriberId == null,
    `Le prescripteur n'a pas été saisi dans la prescription.<br/><br/>Il est ${needed}`,
  ],
  [
    (it) => it.RiskType === RiskType.Maternity && Dates.isNullOrEmpty(it.MaternityDate),
    `La date présumé de grossesse n'a pas été saisie dans la prescription saisie pour une prise en charge en maternité.<br/><br/>Elle est ${needed}`,
  ],
  [
    (it) => it.RiskType === RiskType.WorkAccident && Dates.isNullOrEmpty(it.TreatmentWorkAccident?.AccidentDate),
    `La date d'accident du travail ou de maladie professionnelle n'a pas été saisie dans la prescription saisie pour une prise en charge en AT/MP.<br/><br/>Elle est ${needed}`,
  ],
];

const findMissingDatum = (prescription: Prescription): string | null =>
  requiredData.find(([isMissing]) => isMissing(prescription))?.[1] ?? null;
