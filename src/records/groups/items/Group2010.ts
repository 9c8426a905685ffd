import { ForcageIndic4 } from "../../../codes/invoices/ForcageIndic4.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { LineComplement } from "./LineComplement.js";

/** What was forced in the complementary part of a line, by the user or by the STS. */
export class Group2010 extends LineComplement {
  getForcingCode(): string {
    return this.P02?.trim() ?? ForcageIndic4.None;
  }

  completeInvoiceItem(item: InvoiceItem): void {
    item.AmcForcingCode = this.getForcingCode();
    item.TotalAmcForcing = item.AmcForcingCode === ForcageIndic4.F1;
  }
}
