import { InvoiceContext, type SaveInvoicesParams } from "./InvoiceContext.js";

/** Prepares established invoices like new ones, for whoever switches them to the degraded mode. */
export class InitAlreadyInvoicedInvoiceContext extends InvoiceContext {
  override initAlreadyInvoicedInvoices(): boolean {
    return true;
  }

  override getSaveInvoicesParams(): SaveInvoicesParams {
    return { hpExecuteIds: null, limitDateTime: null };
  }
}
