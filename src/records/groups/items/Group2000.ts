import { ForcageIndic3 } from "../../../codes/invoices/ForcageIndic3.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { LineComplement } from "./LineComplement.js";

/** What was forced in the mandatory part of a line. */
export class Group2000 extends LineComplement {
  completeInvoiceItem(item: InvoiceItem): void {
    item.AmoForcingCode = this.P02?.trim() ?? ForcageIndic3.None;
    item.TotalAmoForcing = item.AmoForcingCode === ForcageIndic3.F5;
  }
}
