import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { SchemaSC1 } from "./SchemaSC1.js";

/** What a rule of the control schema is given. It returns to let the invoice pass, and throws otherwise. */
export interface Control {
  readonly schema: SchemaSC1;
  readonly tables: BillingContext;
  readonly invoice: Invoice;
}

export interface LineControl extends Control {
  readonly line: InvoiceItem;
}
