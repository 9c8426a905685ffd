import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

/** The act that a secondary line goes with. Null for an act, and for a line whose act has left the invoice. */
export const findSupportLine = (invoice: Invoice, line: InvoiceItem): InvoiceItem | null =>
  line.MainLineNumber > 0 ? invoice.getMainInvoiceItem(line) : null;
