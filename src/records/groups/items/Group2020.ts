import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { getPrestationNumber } from "../formats/fsvFields.js";
import { toLineAmountField } from "./amountFields.js";
import { LineComplement } from "./LineComplement.js";

/** The conventional basis on which the mandatory insurer reimburses a line. */
export class Group2020 extends LineComplement {
  loadFromDB(item: InvoiceItem): void {
    this.P01 = getPrestationNumber(item);
    this.P02 = toLineAmountField(item.ReimbursableBasis);
  }
}
