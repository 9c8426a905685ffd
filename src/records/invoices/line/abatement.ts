import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import type { Invoice } from "../invoice/Invoice.js";
import type { InvoiceItem } from "./InvoiceItem.js";

export function isIkAbatementEditable(this: InvoiceItem): boolean {
  return this.allowance?.isIkx() === true && (this.AutorizedAllowanceIkAbatements?.length ?? 0) > 0;
}

/** A full abatement makes the kilometres free; a lower one brings back the qualifier and the rate that they had. */
export function applyIkAbatementRate(this: InvoiceItem, rate: number): void {
  this.IkAbatementRate = rate;
  if (rate === 100) {
    this.savedIkAbattementRateQualifierCode ??= this.QualifierCode;
    this.savedIkAbattementRateAmoRate ??= this.AmoRate;
    this.setQualifierCode(QualifierCode.ActeGratuit);
    this.updateAmoAmountAccordingToQualifierCode();
  } else if (this.QualifierCode === QualifierCode.ActeGratuit && this.savedIkAbattementRateQualifierCode != null) {
    this.setQualifierCode(this.savedIkAbattementRateQualifierCode);
    this.AmoRate = this.savedIkAbattementRateAmoRate ?? this.AmoRate;
  }
}

export function applyIkAbatementRateAndUpdateReimbursableBasis(
  this: InvoiceItem,
  rate: number,
  invoice: Invoice,
): void {
  this.applyIkAbatementRate(rate);
  this.updateReimbursableBasis(invoice, false);
}

/** Previews a rate on a copy of the line. The copy shares the line's STS group, which a preview must leave alone. */
export function applyIkAbatementRateAndUpdateTotalAmount(this: InvoiceItem, rate: number, invoice: Invoice): void {
  this.stsBuffer = null;
  this.applyIkAbatementRateAndUpdateReimbursableBasis(rate, invoice);
  this.updateAmoAmount();
  this.updateTotalAmountAccordingToQualifierCode(invoice.SecureType);
}
