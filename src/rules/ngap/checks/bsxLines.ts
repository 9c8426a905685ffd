/*
 * Picks out the invoice lines whose code passes isBsxCode and gathers them per patient across
 * several invoices.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { first } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

export const bsxLinesOf = (invoice: Invoice): InvoiceItem[] =>
  invoice.InvoiceItems.filter((line) => AllowanceCode.isBsxCode(line.AllowanceCode));

/** The patients who have nursing packages, invoiced or not, in the order of the invoices. The name is markup. */
export function bsxLinesByPatient(invoices: readonly Invoice[]): { patientName: string; lines: InvoiceItem[] }[] {
  // Invoices without a patient all give the key undefined. Grouping comes before the final filter,
  // so a patient whose first invoice has no such line is still kept when a later one has.
  return groupBy(invoices, ({ Patient }) => Patient?.Id)
    .map(({ items }) => ({
      patientName: escapeText(first(items).Patient?.getFriendlyFullName()),
      lines: items.flatMap(bsxLinesOf),
    }))
    .filter(({ lines }) => lines.length > 0);
}
