import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

/** The user only chose this formula because a pricing asked for one, so the amounts that they typed still stand. */
export function applyMissingFormula(
  invoice: Invoice,
  formula: AmcFormula,
  lines: readonly InvoiceItem[] = invoice.InvoiceItems,
): void {
  for (const line of lines) {
    const { isAmcAmountTyped } = line;
    if (formula.amcFormulaSts) invoice.removeComputedAmcAmount(line);
    invoice.applyAmcFormula(formula, line, true);
    line.isAmcAmountTyped = isAmcAmountTyped;
  }
}
