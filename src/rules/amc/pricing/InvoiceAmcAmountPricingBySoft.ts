import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { required } from "../../../records/invoices/required.js";
import type { OnFormulaApplied } from "./AmcFormulaSelectorAbs.js";
import { AmcFormulaSelectorBySoft } from "./AmcFormulaSelectorBySoft.js";
import { InvoiceAmcAmountPricing } from "./InvoiceAmcAmountPricing.js";

/** Prices the complementary part with the engine's own formulas. */
export class InvoiceAmcAmountPricingBySoft extends InvoiceAmcAmountPricing {
  getInvoiceFilter(): (invoice: Invoice) => boolean {
    return (invoice) => !invoice.isBySoftPricingExecuted();
  }

  protected _getProcessMessage(): string {
    return "Calcul de la part complémentaire...";
  }

  protected _isPricingBySts(): boolean {
    return false;
  }

  protected _selectAmcFormulaAndApplyIt(invoice: Invoice, callback: OnFormulaApplied): void {
    new AmcFormulaSelectorBySoft(this._invoiceContext).selectAmcFormulaAndApplyIt(invoice, null, null, callback);
  }

  /** In an electronic claim, every amount that doesn't come from the STS is declared as forced. */
  protected _calculate(invoice: Invoice, callback: SuccessCallback): void {
    const isForced = invoice.isElectronicAmcFlow();
    for (const line of invoice.InvoiceItems) {
      if (!line.amcFormula || line.isAmcAmountTyped) continue;
      const amount = line.amcFormula.calculateAmcAmount(line, required(invoice, "pmssAmount"));
      invoice.setAmcAmount(amount, isForced, line, false);
      line.updatePatientAmount(invoice);
    }
    if (invoice.isAnyAmcFormulaOnInvoiceItems()) invoice.setBySoftPricingExecution();
    callback(true);
  }
}
