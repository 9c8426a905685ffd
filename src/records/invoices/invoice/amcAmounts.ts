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
  if (line) {
    line.amcForcingBeforeTotal = null;
    line.setAmcForcing_4(forcing ? ForcageIndic4.F1 : ForcageIndic4.None);
    line.stsBuffer?.setAmcAmount(line.getAmcAmountForSts());
  } else {
    this.TotalAmcMax = this.TotalAmc;
    const sent = this.TotalAmc === 0 && !forcing ? null : this.TotalAmc;
    this.stsBuffer?.setAmcAmount(sent, sent);
    this.updateAmcForcingOfLines();
  }
  if (forcing) {
    if (line) this.removeStsDiag(line);
    this.removeStsDiag();
  }
  if (resetSts) this.resetStsPricingExecution();
}

/** A forced total is declared on every line. Once it goes, each has its own code again. */
export function updateAmcForcingOfLines(this: Invoice): void {
  for (const line of this.InvoiceItems) {
    const own = line.amcForcingBeforeTotal ?? line.AmcForcingCode ?? ForcageIndic4.None;
    if (!this.TotalAmcForcing && line.amcForcingBeforeTotal == null) continue;
    line.amcForcingBeforeTotal = this.TotalAmcForcing ? own : null;
    line.setAmcForcing_4(this.TotalAmcForcing ? ForcageIndic4.F1 : own);
    line.TotalAmcForcing = line.AmcForcingCode !== ForcageIndic4.None;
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
  line?.setAmcAmountTyped(false);
  this.applyAmcAmount(0, false, line, resetSts);
}

/** The STS keep any amount that they are given, so theirs must go before they can price the line anew. */
export function removeComputedAmcAmount(this: Invoice, line: InvoiceItem): void {
  if (!line.isOwnAmcAmountForced()) this.removeAmcAmount(line, true);
}

/** Prepares an STS call, whose answer brings the totals: they aren't recomputed here. */
export function removeNotForcedAmcAmount(this: Invoice, line: InvoiceItem | null, resetSts: boolean): void {
  const target = line ?? this;
  if (!target.TotalAmcForcing && target.TotalAmc !== 0) this.setAmcAmount(0, false, line, resetSts);
}

export function removeInvoiceItemsTotalAmc(this: Invoice, resetSts: boolean): void {
  for (const line of this.InvoiceItems) {
    line.setAmcAmountTyped(false);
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
