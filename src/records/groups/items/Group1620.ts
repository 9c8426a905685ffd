import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { Group1620_1630 } from "./Group1620_1630.js";

/** The line of a fixed travel allowance. */
export class Group1620 extends Group1620_1630 {
  getId(): 1620 {
    return 1620;
  }

  protected getAmountAndQuantityFields(): ["P04", "P05"] {
    return ["P04", "P05"];
  }

  /** A reader sends an IFI in this group, without the coefficient that the engine's own IFI lines have. */
  protected override readOwnFields(item: InvoiceItem, invoice: Invoice): void {
    super.readOwnFields(item, invoice);
    if (item.AllowanceCode !== AllowanceCode.IFI) return;
    const unitPrice = this.getUnitPrice();
    const coefficient = unitPrice === 0 ? 1 : round(item.ReimbursableBasis / unitPrice, 2);
    item.InvoiceCoefficient = item.OriginalCoefficient = coefficient;
  }
}
