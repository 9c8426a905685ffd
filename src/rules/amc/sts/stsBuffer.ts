import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { STSAssistanceContent } from "../../../records/groups/sts/STSAssistanceContent.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

/** A formatting that failed or was abandoned has stripped the buffer of its cards: it is then built anew. */
export function groupsForSts(invoice: Invoice): STSAssistanceContent {
  if (invoice.stsBuffer?.isPreparedForInvoicing()) invoice.removeAllStsBuffer();
  return invoice.toStsGroups();
}

/** What the last answer of the STS offers for one line, or for all of them; null where it offers nothing. */
export function findOfferedFormulas(invoice: Invoice, line: InvoiceItem | null): AmcFormula[] | null {
  if (line) return line.getStsAmcFormulas() ?? invoice.getInvoiceStsAmcFormulas();
  return invoice.getInvoiceStsAmcFormulas() ?? invoice.getInvoiceItemsCommonStsAmcFormulas();
}
