/*
 * Puts the formula that a public scheme prescribes on all lines of an invoice. The scheme yields a
 * code, the code finds the formula in the tables, and a copy marked for this invoice's way of
 * pricing is applied.
 */
import { AmcFormulaApplyAction } from "../../../codes/amcPhase/AmcFormulaApplyAction.js";
import { DefaultAmcFormulaCode } from "../../../codes/amcPhase/DefaultAmcFormulaCode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { copyFormula } from "./copyFormula.js";

/** The public schemes fix the formula, whatever the acts held. */
export function applyImposedFormula(invoice: Invoice, tables: BillingContext): void {
  const imposed = invoice.isAmoParticipationFull() ? null : findImposed(invoice);
  if (!imposed) return;
  const [code, schemes] = imposed;
  const listed = tables.getDefaultAmcFormula(code);
  // Thrown before any line is touched, so the invoice keeps its formulas.
  if (!listed) {
    throw new InvalidOperationException(`La formule de calcul n° « ${code} » pour ${schemes} n'a pas été trouvée.`);
  }
  // The next line writes to the formula, so the listed one must not be used directly.
  const formula = copyFormula(listed);
  formula.amcFormulaSts = invoice.isAmcPricingBySts();
  invoice.applyAmcFormulaOnInvoiceItems(null, formula, AmcFormulaApplyAction.OnAllItems);
}

function findImposed(invoice: Invoice): readonly [code: DefaultAmcFormulaCode, schemes: string] | null {
  const scheme = invoice.getOpenAmcSpecificity();
  if (!scheme) return null;
  // ACS Tpi counts only with coordinated payment; otherwise the search goes on to AME-B, and may
  // end with null.
  if (scheme.isCmuC() || scheme.isAmeC() || (scheme.isAcsTpi() && invoice.isAcsTpiFlowByCoordinatedPayment())) {
    return [DefaultAmcFormulaCode.CmuCorAmeCorAcsTpi, "la CMU-C ou l'AME-C ou l'ACS Tpi"];
  }
  return scheme.isAmeB() ? [DefaultAmcFormulaCode.AmeB, "l'AME"] : null;
}
