import { InvoiceStepShowInvoicesBase } from "./InvoiceStepShowInvoicesBase.js";

/** The invoices step of an ordinary invoicing. */
export class InvoiceStepShowInvoices extends InvoiceStepShowInvoicesBase {
  isUiJumper(): boolean {
    return true;
  }
}
