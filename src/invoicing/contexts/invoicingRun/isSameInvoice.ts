import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

/** A new invoice may have no `Id`. Within a run its number tells it apart, and the copies that screens edit share it. */
export const isSameInvoice = (first: Invoice, second: Invoice): boolean =>
  first === second || (first.InvoiceNumber > 0 && first.InvoiceNumber === second.InvoiceNumber);
