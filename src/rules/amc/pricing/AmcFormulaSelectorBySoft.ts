/*
 * Answers at once with the billing context's whole table, whatever the invoice or line; an empty
 * table counts as found, and the base class reports it.
 */
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { AmcFormulaSelectorAbs, type OnFormulasFound } from "./AmcFormulaSelectorAbs.js";

/** Offers the engine's own formulas. */
export class AmcFormulaSelectorBySoft extends AmcFormulaSelectorAbs {
  protected _getAmcFormulas(_invoice: Invoice, _line: InvoiceItem | null, callback: OnFormulasFound): void {
    callback(true, this._invoiceContext.requireBillingContext().amcFormulas);
  }
}
