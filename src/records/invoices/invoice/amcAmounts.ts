import { ForcageIndic4 } from "../../../codes/invoices/ForcageIndic4.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import type { Invoice } from "./Invoice.js";

// With `resetSts`, the complementary part is left to be priced again.

/** Recomputes no total. The amount is capped at what the AMO leaves. */
export function setAmcAmount(
  this: Invoice,
  amount: number,
  forcing: boolean,
  line: InvoiceItem | null,
  resetSts: boolean,
): void {
  const target = line ?? this;
  target.TotalAmc = round(Math.min(target.TotalAmount - target.TotalAmo, amount), 2);
  target.TotalAmcForcing = forcing;
  // The STS fill an empty field, and keep a zero.
  const sent = target.TotalAmc === 0 && !forcing ? null : target.TotalAmc;
  if (line) {
    line.setAmcForcing_4(forcing ? ForcageIndic4.F1 : ForcageIndic4.None);
    line.stsBuffer?.setAmcAmount(sent);
  } else {
    this.TotalAmcMax = this.TotalAmc;
    this.stsBuffer?.setAmcAmount(sent, sent);
    if (forcing) markLinesAsForced(this);
  }
  if (forcing) {
    if (line) this.removeStsDiag(line);
    this.removeStsDiag();
  }
  if (resetSts) this.resetStsPricingExecution();
}

function markLinesAsForced(invoice: Invoice): void {
  for (const line of invoice.InvoiceItems) {
    line.TotalAmcForcing = true;
    line.setAmcForcing_4(ForcageIndic4.F1);
  }
}

export function applyAmcAmount(
  this: Invoice,
  amount: number,
  forcing: boolean,
  line: InvoiceItem | null,
  resetSts: boolean,
): void {
  this.setAmcAmount(amount, forcing, line, resetSts);
  if (line) {
    line.updatePatientAmount(this);
    this.updateTotals();
  } else {
    this.updatePatientAmount();
  }
}

export function removeAmcAmount(this: Invoice, line: InvoiceItem | null, resetSts: boolean): void {
  if (line) line.isAmcAmountTyped = false;
  this.applyAmcAmount(0, false, line, resetSts);
}

/** Prepares an STS call, whose answer brings the totals: they aren't recomputed here. */
export function removeNotForcedAmcAmount(this: Invoice, line: InvoiceItem | null, resetSts: boolean): void {
  const target = line ?? this;
  if (!target.TotalAmcForcing && target.TotalAmc !== 0) this.setAmcAmount(0, false, line, resetSts);
}

export function removeInvoiceItemsTotalAmc(this: Invoice, resetSts: boolean): void {
  for (const line of this.InvoiceItems) {
    line.isAmcAmountTyped = false;
    this.setAmcAmount(0, false, line, resetSts);
    line.updatePatientAmount(this);
  }
  this.updateTotals();
}

export function removeInvoiceItemsNotForcedAmcAmount(this: Invoice, resetSts: boolean): void {
  for (const line of this.InvoiceItems) this.removeNotForcedAmcAmount(line, resetSts);
}

export function removeAllTotalAmcAndAmcFormula(this: Invoice): void {
  this.removeInvoiceItemsAmcFormula();
  this.removeInvoiceItemsTotalAmc(true);
  this.removeAmcFormula(null, true);
  this.removeAmcAmount(null, true);
}

export function removeAllNotForcedAmcAmountAndAmcFormula(this: Invoice): void {
  this.removeInvoiceItemsAmcFormula();
  this.removeInvoiceItemsNotForcedAmcAmount(true);
  this.removeAmcFormula(null, true);
  this.removeNotForcedAmcAmount(null, true);
}
