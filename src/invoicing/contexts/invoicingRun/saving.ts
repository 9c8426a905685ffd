import { eInvoiceDealingStateHelper } from "../../../codes/invoices/eInvoiceDealingState.js";
import type { ResultBase } from "../../../foundation/requests/ResultBase.js";
import { ResultStatusHelper } from "../../../foundation/requests/ResultStatus.js";
import { ownCopyOf } from "../../../records/core/sharedSupports.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { assertInvoicesSaved, saveIfMissing, saveInvoices } from "../../helpers/requests/invoiceSaving.js";
import type { InvoiceContext } from "./InvoiceContext.js";
import { isSameInvoice } from "./isSameInvoice.js";

/**
 * Saves the run's new invoices, also those left without acts, which the server archives. It may be called again
 * after a failure: what the server has confirmed is then only checked, and never sent a second time.
 */
export function saveFseDreOnServer(
  this: InvoiceContext,
  callback: (success: boolean) => void,
  invoices: readonly Invoice[] = this.getInvoices().filter((invoice) => !invoice.isAlreadyInvoiced()),
): void {
  const onSuccess = () => callback(true);
  const onError = (result: ResultBase) => result.showError(() => callback(false));
  const confirmed = this._confirmedSave;
  const unsent = invoices.filter((invoice) => !confirmed?.sent.some((sent) => isSameInvoice(sent, invoice)));
  if (confirmed && !unsent.length) assertInvoicesSaved(confirmed.saved, onSuccess, onError);
  else send(this, unsent, onSuccess, onError);
}

/** Whether the server has accepted the save. A failure after that only means that the save isn't verified. */
export function isSaveConfirmed(this: InvoiceContext): boolean {
  return this._confirmedSave !== null;
}

/** Whether the reply to a save was lost, so that the invoices may be stored. */
export function isSaveUnconfirmed(this: InvoiceContext): boolean {
  return this._isSaveUnconfirmed;
}

function send(
  context: InvoiceContext,
  invoices: Invoice[],
  onSuccess: () => void,
  onError: (result: ResultBase) => void,
): void {
  const { hpExecuteIds, limitDateTime } = context.getSaveInvoicesParams();
  const chosenTypes = new Map(invoices.map((invoice) => [invoice, invoice.SecureType]));
  for (const invoice of invoices) {
    // The server stores how the invoice was secured in the end.
    invoice.SecureType = invoice.realSecureType;
    eInvoiceDealingStateHelper.determineNewInvoiceDealingState(invoice);
  }
  const onFailure = (result: ResultBase, isSaved: boolean) => {
    context._isSaveUnconfirmed ||= !isSaved && result.isOutcomeUnknown === true;
    if (!isSaved) for (const [invoice, type] of chosenTypes) invoice.SecureType = type;
    if (!isSaved && ResultStatusHelper.isOutdated(result.Status)) invoices.forEach(keepOwnRights);
    onError(result);
  };
  const save = () =>
    saveInvoices(invoices, hpExecuteIds, limitDateTime, false, onSuccess, onFailure, (saved) => {
      context._confirmedSave = { sent: [...(context._confirmedSave?.sent ?? []), ...invoices], saved };
    });
  if (context._isSaveUnconfirmed) saveIfMissing(invoices, save, onSuccess, (result) => onFailure(result, false));
  else save();
}

/**
 * Somebody has changed the patient's rights since the invoices were made. What is secured can't follow, and would be
 * refused at each new try.
 */
function keepOwnRights(invoice: Invoice): void {
  const { AmoSupport: amo } = invoice;
  if (amo && !amo.isNew()) invoice.takeAmoSupport(ownCopyOf(amo));
  const { AmcSupport: amc } = invoice;
  if (amc && !amc.isNew()) invoice.setAmcSupport(ownCopyOf(amc));
}
