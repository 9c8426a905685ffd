/*
 * Computes the complementary part from the formulas that the acts hold. The filter lets through
 * invoices without this pricing's marker. The selection step puts the chosen formula on the acts,
 * and the calculation then applies each act's formula and sets the marker.
 */
import { required } from "../../../foundation/objects/required.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { OnSelected } from "./AmcFormulaSelectorAbs.js";
import { AmcFormulaSelectorBySoft } from "./AmcFormulaSelectorBySoft.js";
import { applyMissingFormula } from "./applyMissingFormula.js";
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

  protected _selectAmcFormulaAndApplyIt(invoice: Invoice, callback: OnSelected): void {
    new AmcFormulaSelectorBySoft(this._invoiceContext).selectAmcFormula(
      invoice,
      null,
      null,
      this._resume((isSelected, formula) => {
        // The selector may report no formula; the acts then stay as they are and its outcome is
        // passed on unchanged.
        if (formula) applyMissingFormula(invoice, formula);
        callback(isSelected, formula);
      }),
    );
  }

  protected _calculate(invoice: Invoice, callback: SuccessCallback): void {
    for (const line of invoice.InvoiceItems) invoice.applyAmcFormulaAmount(line, required(invoice, "pmssAmount"));
    // If no line holds a formula the marker stays unset, so the filter still takes this invoice
    // later, although success is reported.
    if (invoice.isAnyAmcFormulaOnInvoiceItems()) invoice.setBySoftPricingExecution();
    callback(true);
  }
}
