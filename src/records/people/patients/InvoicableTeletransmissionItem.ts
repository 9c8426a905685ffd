/*
 * Holds the amounts of one row and decides from them whether it can be invoiced; a missing amount
 * fails both checks, whereas zero counts as present.
 */
import { MedicalObject } from "../../core/MedicalObject.js";

/** A row of the table of what can be invoiced and teletransmitted. */
export class InvoicableTeletransmissionItem extends MedicalObject {
  SecureAmount?: number | null;
  PaperAmount?: number | null;
  TotalAmount?: number | null;
  NeedStartDate?: boolean | null;
  InvoicingDate?: Date | null;

  isTotalAmountValid(): boolean {
    const { SecureAmount, PaperAmount, TotalAmount } = this;
    if (SecureAmount == null || PaperAmount == null || TotalAmount == null) return false;
    // Two decimals hide binary rounding: 0.1 + 0.2 gives 0.30000000000000004, yet reads "0.30"
    // like a total of 0.3.
    return (SecureAmount + PaperAmount).toFixed(2) === TotalAmount.toFixed(2);
  }

  isValidForInvoicing(): boolean {
    return !this.NeedStartDate && this.SecureAmount != null && this.PaperAmount != null && this.TotalAmount != null;
  }

  isInvoicingDateEditable(): boolean {
    return this.InvoicingDate != null || this.isValidForInvoicing();
  }
}
