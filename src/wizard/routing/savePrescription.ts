import { InvoiceStepMode, InvoiceStepModeHelper } from "../../codes/prescriptions/InvoiceStepMode.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { ResultStatusHelper } from "../../foundation/requests/ResultStatus.js";
import type { SaveResult } from "../../foundation/requests/SaveResult.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { replacePrescriptions, savePrescriptions } from "../../invoicing/helpers/requests/prescriptionSaving.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import type { Period } from "../../invoicing/referenceData/summaries/periods.js";
import { takeSavedVersions } from "../../records/core/sharedSupports.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../shared.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { InvoicingEntryJumper } from "../steps/invoices/InvoicingEntryJumper.js";
import { announceSaving } from "./announceSaving.js";
import { InvoicingPipeline } from "./InvoicingPipeline.js";
import { takeNewestRights } from "./newestRights.js";
import { noteSavedPrescription, refuseOutdated } from "./outdatedInvoicing.js";
import { unlessCopyIsStored } from "./unconfirmedCopy.js";

type Wizard = InvoiceStepJumperUiManager;
type Answer = InvoicablePrescriptionSummaryInfo | null;
type Reply = SaveResult<InvoicablePrescriptionSummaryInfo>;

/** Saves the validated prescription, and then ends the run or invoices it. */
export function savePrescription(
  context: InvoiceStepContext,
  wizard: Wizard,
  prescription: Prescription,
  backToEntry: () => void,
): void {
  if (!wizard.acceptsMoves()) return;
  if (context.isPrescriptionOutdated) {
    refuseOutdated(wizard);
    return;
  }
  const save = () => sendAndGoOn(context, wizard, prescription, backToEntry);
  unlessCopyIsStored(context, wizard, save, backToEntry);
}

function sendAndGoOn(
  context: InvoiceStepContext,
  wizard: Wizard,
  prescription: Prescription,
  backToEntry: () => void,
): void {
  const goOn = (isSaved: boolean, answer: Answer, isOutdated?: boolean) => {
    if (isOutdated) takeNewestRights(context, wizard, backToEntry);
    else if (!isSaved) backToEntry();
    else if (InvoiceStepModeHelper.isInvoicing(context.invoiceStepMode)) invoice(context, wizard, answer, backToEntry);
    else endEntry(context, wizard, answer);
  };
  wizard.whileStoring(goOn, [false, null], (done, resume) => {
    const onReply = (result: Reply) => {
      // A refusal tells nothing of a former try.
      context.isSaveUnconfirmed = result.isOutcomeUnknown || (!result.isSuccess() && context.isSaveUnconfirmed);
      if (!result.isSuccess())
        return showRefusal(result, () => done(false, null, ResultStatusHelper.isOutdated(result.Status)));
      takeAnswer(context, result.Item);
      noteSavedPrescription(context, findSaved(context, result.Item?.InvoicableRdvPeriodInfo));
      done(true, result.Item);
    };
    send(context, prescription, resume(onReply));
  });
}

function showRefusal(result: Reply, then: () => void): void {
  if (!result.hasTitle()) result.Title = "Erreur lors de l'enregistrement de la prescription";
  // Nothing could carry the answer to a question of the server, so it is only shown, as the reason.
  if (result.isInterruptionMessage() && result.hasMessage()) result.Error = result.Message;
  result.showError(then);
}

/** The server creates the appointments. What this run has saved before is replaced. */
function send(context: InvoiceStepContext, prescription: Prescription, callback: (result: Reply) => void): void {
  const { documents, invoiceStepMode, serverPrescriptions } = context;
  const previousIds = serverPrescriptions?.flatMap(({ Id }) => Id ?? []) ?? [];
  if (previousIds.length) replacePrescriptions([prescription], previousIds, false, callback, documents);
  else
    savePrescriptions([prescription], InvoiceStepModeHelper.isInvoicing(invoiceStepMode), false, callback, documents);
}

function takeAnswer(context: InvoiceStepContext, answer: Answer): void {
  const period = answer?.InvoicableRdvPeriodInfo;
  // The server may have given the prescription another identifier.
  const [id, anotherId] = period?.getCreatedPrescriptionIds() ?? [];
  if (id && !anotherId) context.currentTreatment.Id = id;

  const mode = context.invoiceStepMode;
  if (mode === InvoiceStepMode.EditingAmcSupport) throw new InvalidEnumException("KelmEnums.InvoiceStepMode", mode);
  if (InvoiceStepModeHelper.isInvoicing(mode)) {
    // Before any check that may refuse the answer: they are stored, and must be replaced or deleted from now on.
    context.serverPrescriptions = period?.Prescriptions.length ? period.getCreatedPrescriptions() : null;
    if (context.serverPrescriptions) applyServerTimestamps(context.serverPrescriptions, context.treatments);
    else if (!hasSeveralToInvoice(answer)) {
      throw new InvalidOperationException("Les prescriptions enregistrées n'ont pas été retournées par le serveur");
    }
  }
}

/** With their old stamps, the supports would be refused as a conflict by the next save. */
function applyServerTimestamps(saved: readonly Prescription[], locals: readonly Prescription[]): void {
  if (saved.length !== locals.length) {
    throw new InvalidOperationException(
      `Le nombre de prescriptions du Serveur (${saved.length}) est différent du nombre de prescriptions Local (${locals.length})`,
    );
  }
  for (const [index, local] of locals.entries()) takeSavedVersions(local, local, saved[index]);
}

const hasSeveralToInvoice = (answer: Answer): boolean => (answer?.getPrescriptionIds().length ?? 0) > 1;

/** Where the patient has other prescriptions to invoice, the user says first what the invoicing covers. */
function invoice(context: InvoiceStepContext, wizard: Wizard, answer: Answer, backToEntry: () => void): void {
  const patient = context.currentTreatment.Patient;
  if (answer && hasSeveralToInvoice(answer)) {
    const entry = new InvoicingEntryJumper();
    entry.initPatient(patient, answer);
    wizard.pushJumper(entry);
    return;
  }
  // An earlier save had listed others: what was corrected of them isn't due any more, and nothing would limit it here.
  if (context.invoicingPrescriptionSummaryInfo) context.correctedPrescriptionIds = [];
  const request = {
    subject: context.serverPrescriptions ?? [],
    limitDate: context.invoicingLimitDate,
    adriResults: new Map(patient ? [[patient.Id, patient.getADRiQueryResult()]] : []),
  };
  new InvoicingPipeline(context, wizard, request, backToEntry).start();
}

/** The answer lists what the patient has to invoice: other prescriptions too, and perhaps not the saved one. */
const findSaved = ({ currentTreatment }: InvoiceStepContext, period: Period) =>
  period?.getCreatedPrescriptions()[0] ?? period?.Prescriptions.find(({ Id }) => Id === currentTreatment.Id);

function endEntry(context: InvoiceStepContext, wizard: Wizard, answer: Answer): void {
  const period = answer?.InvoicableRdvPeriodInfo;
  const end = () => wizard.endRun(true, findSaved(context, period));
  // The prescription is saved, whatever becomes of the printing.
  if (globals.KelmConfig.isInHtml) wizard.whileStoring(end, [], (done) => announceSaving(context, period, done));
  else end();
}
