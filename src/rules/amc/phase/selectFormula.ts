import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { StsCallManagerModeHelper } from "../../../codes/amcPhase/StsCallManagerMode.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { AmcFormulaSelectorBySoft } from "../pricing/AmcFormulaSelectorBySoft.js";
import { AmcFormulaSelectorBySts } from "../pricing/AmcFormulaSelectorBySts.js";
import type { PhaseAmcManager } from "./PhaseAmcManager.js";
import { priceInvoices } from "./priceInvoices.js";

/** Says whether a formula was chosen. A whole invoice is priced at once; one act waits for the next phase. */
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
  selector.selectAmcFormulaAndApplyIt(invoice, line, null, (isSelected) => {
    if (!isSelected && invoice.isAmcPricingBySts()) updateShares(invoice);
    if (isSelected && !line && mode === PhaseAmcMode.Invoicing) priceInvoices(manager, [invoice], () => callback(true));
    else callback(isSelected);
  });
}

/** The amounts were cleared for the call of the STS, and stay so until the next phase. */
function updateShares(invoice: Invoice): void {
  for (const line of invoice.InvoiceItems) line.updatePatientAmount(invoice);
  invoice.updateTotals();
}
