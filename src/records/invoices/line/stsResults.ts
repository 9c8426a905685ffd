import { ForcageIndic4 } from "../../../codes/invoices/ForcageIndic4.js";
import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import type { Invoice } from "../invoice/Invoice.js";
import type { InvoiceItem } from "./InvoiceItem.js";

export function isAmcAmountOnStsBuffer(this: InvoiceItem): boolean {
  return this.stsBuffer?.getAmcAmount() != null;
}

/** As opposed to a line that only counts as forced because the invoice's total was typed. */
export function isOwnAmcAmountForced(this: InvoiceItem): boolean {
  return this.TotalAmcForcing && this.amcForcingBeforeTotal !== ForcageIndic4.None;
}

/** The STS fill an empty field, and keep a zero. */
export function getAmcAmountForSts(this: InvoiceItem): number | null {
  return this.TotalAmc === 0 && !this.isOwnAmcAmountForced() ? null : this.TotalAmc;
}

/** The formulas that the STS offer for this line. */
export function getStsAmcFormulas(this: InvoiceItem): AmcFormula[] | null {
  return this.stsBuffer?.getStsAmcFormulas() ?? null;
}

/** The engine applies any formula of its own. The STS only take one that they offered for the line, or else the invoice. */
export function isAmcFormulaApplicable(this: InvoiceItem, formula: AmcFormula, invoice: Invoice): boolean {
  if (formula.amcFormulaSts !== invoice.isAmcPricingBySts()) return false;
  if (!formula.amcFormulaSts) return true;
  const offered = this.getStsAmcFormulas() ?? invoice.getInvoiceStsAmcFormulas() ?? [];
  return offered.some(({ Code }) => Code === formula.Code);
}
