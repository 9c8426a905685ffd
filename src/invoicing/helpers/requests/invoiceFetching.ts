/*
 * Asks the server for the invoices of a query and for summaries of what can be invoiced, and hands
 * the outcome to one of two callbacks. Callers may pass a ready query or simpler values, such as a
 * date or prescriptions, from which a query is made first. The request for one patient goes
 * through the general one and then checks how many summaries came back. Invoices need more work:
 * the reply is rebuilt into a context, which receives the step mode and the query before the
 * caller sees it.
 */
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { describeThrown } from "../../../foundation/exceptions/describeThrown.js";
import { InvalidTypeException } from "../../../foundation/exceptions/InvalidTypeException.js";
import { logError } from "../../../foundation/exceptions/logError.js";
import { ItemResult } from "../../../foundation/requests/ItemResult.js";
import { rebuildDatas } from "../../../foundation/requests/rebuildDatas.js";
import { failedResult } from "../../../foundation/requests/replies.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { engine, globals } from "../../../shared.js";
import type { InvoicingPrescriptionSummaryInfo } from "../../../wizard/workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import type { PrescriptionQueryInfo } from "../../../wizard/workflows/queries/PrescriptionQueryInfo.js";
import { InvoiceContextResult } from "../../contexts/invoicingRun/InvoiceContextResult.js";
import { InvoicingInvoiceContext } from "../../contexts/invoicingRun/InvoicingInvoiceContext.js";
import { InvoicablePrescriptionSummaryInfo } from "../../referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";

/** Has the server build the invoices of a query, or of prescriptions up to a date. A query brings its own date. */
export function retriveInvoices(
  mode: InvoiceStepMode,
  subject: InvoicingPrescriptionSummaryInfo | Pick<Prescription, "Id">[],
  invoicingLimitDate: Date | null | undefined,
  onSuccess: (context: InvoicingInvoiceContext) => void,
  onError: (result: InvoiceContextResult) => void,
): void {
  // With a ready query, `invoicingLimitDate` is ignored. From a list, prescriptions without an
  // `Id` are skipped: `[{ Id: "a" }, {}]` gives the ids `["a"]`.
  const query = Array.isArray(subject)
    ? Object.assign(newInvoicingQuery(invoicingLimitDate), { PrescriptionIds: subject.flatMap(({ Id }) => Id ?? []) })
    : subject;
  const request = { url: "Invoice/GetInvoicesContext", params: { _invoicingPrescriptionSummaryInfo: query } };
  globals.KelmTools.Ajax.getResultBase({ ...request, resultClass: InvoiceContextResult }, (result) => {
    if (!result.isSuccess()) return onError(result);
    let context: InvoicingInvoiceContext;
    // Only the rebuilding is guarded. `onSuccess` is called after the block, because an exception
    // from the caller's own code would otherwise be reported as a bad reply, and `onError` would
    // be called after `onSuccess`.
    try {
      context = buildContext(result.Context, mode, query);
    } catch (error) {
      logError(error);
      return onError(failedResult(InvoiceContextResult, escapeText(describeThrown(error).message)));
    }
    onSuccess(context);
  });
}

/** What can be invoiced for a query, or for all patients up to a date. */
export function retrieveInvoicablePrescriptionSummaryInfos(
  query: PrescriptionQueryInfo | Date | null | undefined,
  onSuccess: (summaries: InvoicablePrescriptionSummaryInfo[]) => void,
  onError: (result: ItemResult) => void,
): void {
  const request = {
    url: "Prescription/GetInvoicablePrescriptionSummaryInfos",
    params: { _invoicingSummaryInfo: !query || query instanceof Date ? newInvoicingQuery(query) : query },
    waitPopupMessage: "Chargement des informations...",
  };
  globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: [InvoicablePrescriptionSummaryInfo] }, (result) => {
    // A success without data counts as an empty list, so callers needn't tell "nothing to invoice"
    // from a missing list.
    if (result.isSuccess()) return onSuccess(result.Data ?? []);
    result.Title = "Erreur lors de l'appel au serveur pour obtenir les prescriptions facturables";
    onError(result);
  });
}

/** The summary of one patient, or null: up to a date, or for invoicing or not. */
export function retrieveInvoicablePrescriptionSummaryInfoForPatient(
  patientId: string,
  limitDateOrForInvoicing: Date | boolean,
  onSuccess: (summary: InvoicablePrescriptionSummaryInfo | null) => void,
  onError: (result: ItemResult) => void,
): void {
  const { Invoicing, NotInvoicing } = PrescriptionQueryReason;
  // The type of the argument is tested rather than its truth, since `false` is a meaningful choice
  // here. A query made from a boolean is given no limit date.
  const query =
    typeof limitDateOrForInvoicing === "boolean"
      ? new engine.InvoicingPrescriptionSummaryInfo(limitDateOrForInvoicing ? Invoicing : NotInvoicing)
      : newInvoicingQuery(limitDateOrForInvoicing);
  query.PatientId = patientId;
  const onSummaries = (summaries: InvoicablePrescriptionSummaryInfo[]) => {
    // No summary gives null and one gives that summary. Two or more are an error, since choosing
    // one of them would silently ignore the others.
    if (summaries.length <= 1) return onSuccess(summaries[0] ?? null);
    onError(failedResult(ItemResult, `Le serveur a retourné ${summaries.length} sommaires au lieu de 1 ou aucun.`));
  };
  retrieveInvoicablePrescriptionSummaryInfos(query, onSummaries, onError);
}

function newInvoicingQuery(limitDate: Date | null | undefined): InvoicingPrescriptionSummaryInfo {
  const query = new engine.InvoicingPrescriptionSummaryInfo(PrescriptionQueryReason.Invoicing);
  query.LimitDateTime = limitDate;
  return query;
}

function buildContext(
  received: unknown,
  mode: InvoiceStepMode,
  query: InvoicingPrescriptionSummaryInfo,
): InvoicingInvoiceContext {
  const context = rebuildDatas(received, InvoicingInvoiceContext);
  // The reply is typed `unknown`, so the class is checked before use. The exception is caught in
  // `retriveInvoices` and reaches its `onError`.
  if (!(context instanceof InvoicingInvoiceContext)) {
    throw new InvalidTypeException("Le serveur n'a pas retourné le contexte des factures.");
  }
  // A reply may come without a billing context, for instance when no invoice could be made, and
  // then there is nothing to hold the mode.
  if (context.getBillingContext()) context.setInvoiceStepMode(mode);
  context.invoicingPrescriptionSummaryInfo = query;
  // `None` is passed on as null, meaning that the query imposes no secure type, rather than as a
  // type to apply to the invoices.
  const secureType = query.SecureType === SecureType.None ? null : query.SecureType;
  context.initInvoicingSecureTypeAndVitaleReadDuringInvoicing(mode, secureType, query.delayedDegradedSecureType);
  return context;
}
