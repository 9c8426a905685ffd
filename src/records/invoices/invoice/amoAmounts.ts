import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { ForcageIndic3 } from "../../../codes/invoices/ForcageIndic3.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import { copyShares, followAmoAmount, followTypedAmoAmount } from "./followAmoAmount.js";
import type { Invoice } from "./Invoice.js";

/** Recomputes nothing else. */
export function setAmoAmount(this: Invoice, amount: number, forcing: boolean, line: InvoiceItem): void {
  line.TotalAmo = Math.min(line.ReimbursableBasis, round(amount, 2));
  if (forcing) line.setAmoForcing_3(ForcageIndic3.F5);
  else line.removeAmoForcing_3(ForcageIndic3.F5);
  this.resetStsPricingExecution();
}

/** The AMC part follows, but unlike after a typed amount not as the ticket modérateur. */
export function applyAmoAmount(this: Invoice, amount: number, line: InvoiceItem, updateFees: boolean): void {
  const before = copyShares(line);
  changeAmoPart(this, amount, line, updateFees);
  carryThrough(this, line, followAmoAmount(before, copyShares(line), ["TotalAmount"]));
}

/** Applies what the user typed, with the AMC part that the screen showed for it. */
export function applyEditedAmoAmount(this: Invoice, amount: number, line: InvoiceItem): void {
  const shown = copyShares(line);
  const former = line.sharesBeforeAmoEdit ?? {
    amo: line.TotalAmo,
    amc: line.TotalAmc,
    isAmcTyped: line.isAmcAmountTyped === true,
  };
  const isPriced = this.isBySoftPricingExecuted() || line.TotalAmc > 0;
  changeAmoPart(this, amount, line, false);
  carryThrough(this, line, followTypedAmoAmount(shown, line.TotalAmo));
  if (line.TotalAmo === former.amo) {
    if (former.isAmcTyped) this.applyAmcAmount(former.amc, this.isElectronicAmcFlow(), line, false);
    line.setAmcAmountTyped(former.isAmcTyped);
    return;
  }
  // The engine's formula would replace the part that was confirmed.
  if (isPriced && line.amcFormula && !this.isAmcPricingBySts()) line.setAmcAmountTyped(true);
  line.sharesBeforeAmoEdit = former;
}

/** The AMC part is computed anew for the new fees, unless the user entered it. */
export function applyIkAbatementRate(this: Invoice, rate: number, line: InvoiceItem): void {
  const fees = line.TotalAmount;
  line.setAmcAmountTyped(line.sharesBeforeAmoEdit?.isAmcTyped ?? line.isAmcAmountTyped === true);
  line.applyIkAbatementRateAndUpdateReimbursableBasis(rate, this);
  this.applyAmoAmount(line.calculateAmoAmount(), line, true);
  if (!this.isAmcPricingBySts()) {
    if (this.pmssAmount != null) this.applyAmcFormulaAmount(line, this.pmssAmount);
    this.updateTotals();
  } else if (line.TotalAmount !== fees) this.removeComputedAmcAmount(line);
}

function changeAmoPart(invoice: Invoice, amount: number, line: InvoiceItem, updateFees: boolean): void {
  const capped = Math.min(round(amount, 2), line.ReimbursableBasis);
  invoice.setAmoAmount(capped, capped !== line.calculateAmoAmount(), line);
  if (updateFees) line.updateTotalAmountAccordingToQualifierCode(invoice.SecureType);
  line.updateAmoAmountAccordingToQualifierCode();
}

function carryThrough(invoice: Invoice, line: InvoiceItem, amcIfNotFree: number): void {
  const amc = line.QualifierCode === QualifierCode.ActeGratuit ? 0 : amcIfNotFree;
  if (invoice.hasComplementary() && amc !== line.TotalAmc) {
    // What the STS priced, only they can price again.
    if (invoice.isAmcPricingBySts()) invoice.removeAmcAmount(line, true);
    else invoice.applyAmcAmount(amc, invoice.isElectronicAmcFlow(), line, false);
  }
  line.updatePatientAmount(invoice);
  invoice.updateTotals();
  invoice.removeAllStsDiag();
}
