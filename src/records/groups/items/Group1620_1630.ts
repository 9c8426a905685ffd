/*
 * Shares the writing and reading of the two kinds of travel line. Each subclass names the fields
 * of its amount and quantity, and the code here reaches them through that pair. Reading a travel
 * also changes another line, its main act.
 */
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { getFsvFieldValueString } from "../formats/fsvFields.js";
import { Group16X0 } from "./Group16X0.js";

/** The line of a travel allowance. */
export abstract class Group1620_1630 extends Group16X0 {
  /** The two kinds hold the amount and the quantity in opposite order. */
  protected abstract getAmountAndQuantityFields(): [amount: "P04" | "P05", quantity: "P04" | "P05"];

  protected loadOwnFields(item: InvoiceItem): void {
    const [, quantity] = this.getAmountAndQuantityFields();
    this.P03 = item.AllowanceCode ?? "";
    this[quantity] = getFsvFieldValueString(item.InvoiceQuantity, 2);
  }

  protected readOwnFields(item: InvoiceItem, invoice: Invoice): void {
    const [amount, quantity] = this.getAmountAndQuantityFields();
    // Null alone is refused; an empty text passes and is converted like any other.
    if (this[amount] == null) throw this.missing("TotalAmount");
    if (this[quantity] == null) throw this.missing("InvoiceQuantity");
    item.IsRunningAtHome = true;
    item.AllowanceCode = this.P03?.trim() ?? "";
    item.IncreaseCode = "";
    // A travel has no coefficient; Group1620 replaces this zero afterwards when the line is an
    // IFI.
    item.InvoiceCoefficient = item.OriginalCoefficient = 0;
    item.InvoiceQuantity = item.OriginalQuantity = toInteger(this[quantity]);
    item.Counting = 1;
    // The main line must already be on the invoice to be found. Without one, the travel is read
    // alone.
    const mainLine = invoice.getMainInvoiceItem(item);
    if (mainLine) mainLine.IsRunningAtHome = true;
  }

  private missing(property: keyof InvoiceItem): InvalidOperationException {
    return new InvalidOperationException(
      `La valeur de la propriété « ${property} » sur l'objet de classe « ${this.constructor.name} » n'a pas été définie.`,
    );
  }
}
