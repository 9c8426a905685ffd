/*
 * Settles two choices for a new invoicing: established invoices keep their AMO, and a save repeats
 * the limits of the query behind the invoices.
 */
import { eInvoicingHpExecuteMode } from "../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { InvoiceContext, type SaveInvoicesParams } from "./InvoiceContext.js";

/** The context of a new invoicing. */
export class InvoicingInvoiceContext extends InvoiceContext {
  override initAlreadyInvoicedInvoices(): boolean {
    return false;
  }

  override getSaveInvoicesParams(): SaveInvoicesParams {
    const query = this.invoicingPrescriptionSummaryInfo;
    const isForSelectedHps = query?.InvoicingHpExecuteMode === eInvoicingHpExecuteMode.SelectedHp;
    // Identifiers go out only in the `SelectedHp` mode. Otherwise, or without a query, the value
    // is null, not undefined.
    return {
      hpExecuteIds: (isForSelectedHps ? query.HpExecuteIds : null) ?? null,
      limitDateTime: query?.LimitDateTime ?? null,
    };
  }
}
