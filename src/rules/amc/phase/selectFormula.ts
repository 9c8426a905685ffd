/*
 * Lets the user choose a complementary formula for one line or a whole invoice, and prices again
 * when the phase is in invoicing mode. The invoice decides whether the list comes from the STS or
 * from the engine's table. The selector applies the choice itself; what follows here brings
 * amounts and totals into line with it before the callback runs.
 */
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { StsCallManagerModeHelper } from "../../../codes/amcPhase/StsCallManagerMode.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { AmcFormulaSelectorBySoft } from "../pricing/AmcFormulaSelectorBySoft.js";
import { AmcFormulaSelectorBySts } from "../pricing/AmcFormulaSelectorBySts.js";
import type { PhaseAmcManager } from "./PhaseAmcManager.js";
import { priceInvoices, priceWithoutSts } from "./priceInvoices.js";

/** Says whether a formula was chosen. It takes the place of a typed total. */
export function selectFormula(
  manager: PhaseAmcManager,
  invoice: Invoice,
  line: InvoiceItem | null,
  callback: SuccessCallback,
): void {
  const { invoiceContext, mode } = manager;
  const selector = invoice.isAmcPricingBySts()
    ? new AmcFormulaSelectorBySts(invoiceContext, StsCallManagerModeHelper.toStsCallManagerMode(mode))
    : new AmcFormulaSelectorBySoft(invoiceContext);
  selector.selectAmcFormulaAndApplyIt(invoice, line, null, (isSelected, formula) => {
    // An STS formula voids the amounts computed earlier, for the given line or else for the whole
    // invoice. A null formula or one of the engine's clears nothing here.
    if (formula?.amcFormulaSts) {
      for (const each of line ? [line] : invoice.InvoiceItems) invoice.removeComputedAmcAmount(each);
    }
    if (isSelected || invoice.isAmcPricingBySts()) updateShares(invoice);
    if (!isSelected || mode !== PhaseAmcMode.Invoicing) callback(isSelected);
    else if (line) priceWithoutSts(manager, invoice, () => callback(true));
    else priceInvoices(manager, [invoice], () => callback(true));
  });
}

/** Amounts that were cleared for the call of the STS stay so until they price again. */
function updateShares(invoice: Invoice): void {
  for (const line of invoice.InvoiceItems) line.updatePatientAmount(invoice);
  invoice.updateTotals();
}
