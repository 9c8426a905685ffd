import { logError } from "../../../foundation/exceptions/logError.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { ResultBase } from "../../../foundation/requests/ResultBase.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { rebuildDatas } from "../../../foundation/requests/rebuildDatas.js";
import { SaveResult } from "../../../foundation/requests/SaveResult.js";
import { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";
import { askForPrinting } from "../afterSave/questions.js";

/**
 * Saves invoices, has the server verify that they exist, and asks what to print. When `onError` hears `isSaved`, only
 * the check has failed: saving again would double them. Repeat `assertInvoicesSaved` with what `onSaved` received.
 */
export function saveInvoices(
  invoices: readonly Invoice[],
  hpExecuteIds: readonly string[] | null,
  invoicingLimitDate: Date | null,
  tlaManagement: boolean,
  onSuccess: () => void,
  onError: (result: ResultBase, isSaved: boolean) => void,
  onSaved?: (saved: Invoice[]) => void,
): void {
  identifySharedSupports(invoices);
  const params = { _invoices: invoices, _hpExecuteIds: hpExecuteIds, _invoicingLimitDate: invoicingLimitDate };
  globals.KelmTools.Ajax.getResultBase({ url: "Invoice/SaveInvoices", params, resultClass: SaveResult }, (result) => {
    if (!result.isSuccess()) {
      if (result.Status === ResultStatus.Error) {
        result.Title = "Erreur lors de l'appel au serveur pour enregistrer les factures";
      }
      return onError(result, false);
    }
    // They are stored whatever the reply holds. Without a readable echo the numbered ones that were sent stand for it.
    const saved = readEcho(result.Item) ?? invoices.filter(({ InvoiceNumber }) => InvoiceNumber > 0);
    onSaved?.(saved);
    if (tlaManagement) onSuccess();
    else assertInvoicesSaved(saved, onSuccess, (failure) => onError(failure, true));
  });
}

/** The check of a save, then its questions. A run whose acts were all excluded has stored no invoice. */
export function assertInvoicesSaved(
  saved: readonly Invoice[],
  onSuccess: () => void,
  onError: (result: ResultBase) => void,
): void {
  if (!saved.length) {
    onSuccess();
    return;
  }
  askExistence(saved, (result) => (result.isSuccess() ? askForPrinting(saved, onSuccess) : onError(result)));
}

/**
 * After a lost reply: saves what the server doesn't have. Sent a second time, stored invoices would be refused or
 * doubled, so nothing is sent either where the question has no answer.
 */
export function saveIfMissing(
  invoices: readonly Invoice[],
  save: () => void,
  onSuccess: () => void,
  onUnanswered: (result: ResultBase) => void,
): void {
  const numbered = invoices.filter(({ InvoiceNumber }) => InvoiceNumber > 0);
  if (!numbered.length) {
    save();
    return;
  }
  askExistence(numbered, (result) => {
    if (result.isOutcomeUnknown) onUnanswered(result);
    else if (!result.isSuccess()) save();
    // The refusal of an expired login has no status, which reads as a success.
    else if (result.hasMessage()) onUnanswered(result.failBecause(result.Message));
    else askForPrinting(numbered, onSuccess);
  });
}

function askExistence(invoices: readonly Invoice[], callback: (result: ResultBase) => void): void {
  const params = { _invoiceNumbers: invoices.map(({ InvoiceNumber }) => InvoiceNumber) };
  globals.KelmTools.Ajax.getResultBase({ url: "Invoice/AssertInvoicesExistence", params }, callback);
}

/** A request writes a support once, and the other invoices only name it. One from a card or from ADRi has no `Id` yet. */
function identifySharedSupports(invoices: readonly Invoice[]): void {
  const supports = invoices.flatMap(({ AmoSupport, AmcSupport }) => [AmoSupport, AmcSupport]);
  for (const [index, support] of supports.entries()) {
    if (support && Guid.isNullOrEmpty(support.Id) && supports.includes(support, index + 1)) support.Id = Guid.newGuid();
  }
}

function readEcho(item: unknown): Invoice[] | null {
  try {
    const invoices = rebuildDatas(item, [Invoice]);
    return invoices?.every((invoice) => invoice instanceof Invoice) ? invoices : null;
  } catch (error) {
    logError(error);
    return null;
  }
}
