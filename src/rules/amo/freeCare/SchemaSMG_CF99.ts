import { SchemaSmgStep } from "./SchemaSmgStep.js";

/** Schema CF99: takes back what an earlier finalisation added, and notes how much of the agreed amount is used. */
export class SchemaSMG_CF99 extends SchemaSmgStep {
  /** Rule RG_CF405. */
  override _applyRulesOnInvoice(): void {
    const invoice = this._currentInvoice;
    invoice.undoAutomaticSdSmgAdding();
    invoice.updateTotals();
    invoice.smgAmountFinal = Math.min(invoice.SmgAmount, invoice.TotalAmount);
  }
}
