import { eShowInvoiceMode } from "../../../codes/invoices/eShowInvoiceMode.js";
import { InvoicingFlowTypeHelper } from "../../../codes/invoices/InvoicingFlowType.js";
import { replace } from "../../../foundation/lists/editing.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { engine } from "../../../shared.js";
import type { ShowInvoicesModel } from "../../../wizard/steps/invoices/ShowInvoicesModel.js";
import type { InvoiceContext } from "./InvoiceContext.js";
import { isSameInvoice } from "./isSameInvoice.js";

/** A new model over the context's own invoices: all of them to consult, those with an act to invoice otherwise. */
export function getShowInvoicesModel(
  this: InvoiceContext,
  isReadOnly: boolean,
  mode?: eShowInvoiceMode,
): ShowInvoicesModel {
  const invoices = isReadOnly ? this.getInvoices() : toObservable(this.getInvoicableItemsInvoices());
  const [first] = invoices;
  const flowMode = first ? InvoicingFlowTypeHelper.toShowInvoiceMode(first.FlowType) : eShowInvoiceMode.NgapInvoice;
  const [hp = null] = this._hps;
  const [patient = null] = this._patients;
  const model = new engine.ShowInvoicesModel(mode ?? flowMode, invoices, hp, patient, this, isReadOnly);
  if (!isReadOnly) this._editedModel = model;
  return model;
}

/** Takes over the edited copies that the host has put into the model's list. */
export function updateContextWithShowInvoicesModel(this: InvoiceContext, model: ShowInvoicesModel): void {
  const invoices = this.getInvoices();
  for (const edited of model.invoices) {
    const index = invoices.findIndex((invoice) => isSameInvoice(invoice, edited));
    if (index >= 0) invoices.splice(index, 1, edited);
  }
}

/**
 * Puts what a later run of the AMO phase returned in place of the invoices that it was given, here and on the
 * invoices screen, so that no act of a split is lost. Go on with the invoices that this returns.
 */
export function replaceInvoices(
  this: InvoiceContext,
  previous: readonly Invoice[],
  resulting: readonly Invoice[],
): Invoice[] {
  const invoices = [...toObservable([...resulting])];
  // A split hands the numbers out anew, so the number that a replaced invoice had may now be any result's.
  const isReplaced = (listed: Invoice) => [...previous, ...invoices].some((other) => isSameInvoice(listed, other));
  substitute(this.getInvoices(), isReplaced, invoices);
  const shown = invoices.filter((invoice) => invoice.isAnyInvoicableItems());
  if (this._editedModel) substitute(this._editedModel.invoices, isReplaced, shown);
  return invoices;
}

function substitute(list: Invoice[], isReplaced: (invoice: Invoice) => boolean, invoices: readonly Invoice[]): void {
  const position = list.findIndex(isReplaced);
  const kept = list.filter((invoice) => !isReplaced(invoice));
  kept.splice(position < 0 ? kept.length : position, 0, ...invoices);
  replace(list, kept);
}
