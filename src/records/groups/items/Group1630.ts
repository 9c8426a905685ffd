import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { Group1620_1630 } from "./Group1620_1630.js";

/** The line of a mileage allowance; its quantity is the number of kilometres. */
export class Group1630 extends Group1620_1630 {
  getId(): 1630 {
    return 1630;
  }

  protected getAmountAndQuantityFields(): ["P05", "P04"] {
    return ["P05", "P04"];
  }

  /** The field only holds digits, and rounded kilometres wouldn't give the line's amount. */
  protected override loadOwnFields(item: InvoiceItem): void {
    super.loadOwnFields(item);
    if (Number.isInteger(item.InvoiceQuantity)) return;
    const kilometers = String(round(item.InvoiceQuantity, 6)).replace(".", ",");
    throw new InvalidOperationException(
      `Le nombre de kilomètres (${kilometers}) de l'indemnité ${item.AllowanceCode} du ${Dates.getDefaultDateText(item.RdvDate)} doit être un nombre entier dans une facture électronique.` +
        "\n\nCorrigez les kilomètres de la localité du patient.",
    );
  }
}
