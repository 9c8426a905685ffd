/*
 * Backs the screen where the user picks one of the abatement rates allowed for a line of
 * kilometres. The constructor takes the allowed rows and the current rate from the line, a
 * selection changes the rate and refreshes the previewed amount, and validateInput hands the rate
 * to the caller or explains a refusal. The rate is the shared state: preview, preselected row and
 * validation all follow from it.
 */
import { QualifierCode } from "../../codes/acts/QualifierCode.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { toCurrencyFormat } from "../../foundation/texts/amounts.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import { plural } from "../../foundation/texts/plural.js";
import { ObservableObject } from "../../platform/ObservableObject.js";
import type { AllowanceIkAbatement } from "../../records/acts/allowances/AllowanceIkAbatement.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";

/** The choice of the abatement on a line of kilometres. The line itself is left alone. */
export class EditInvoiceItemIkAbatementRateModel extends ObservableObject {
  uiWhatToDoTitle: string;
  allowanceIkAbatements: AllowanceIkAbatement[];
  /** In percent. */
  ikAbatementRate: number | null;
  /** The row of the rate that the line had at opening. */
  uiAllowanceIkAbatementId: string | null;

  constructor(
    public invoice: Invoice,
    public ikInvoiceItem: InvoiceItem,
  ) {
    super();
    const { RdvDate, InvoiceQuantity: quantity, AllowanceCode } = ikInvoiceItem;
    // The text is markup, so the code is escaped before it goes in.
    this.uiWhatToDoTitle =
      `Indiquez le taux d'abattement à appliquer pour le passage du <strong>${Dates.getFullLittleDateTimeText(RdvDate)}</strong>` +
      ` (${quantity} ${escapeText(AllowanceCode)} facturé${plural(quantity)})`;
    // Without authorised rows the list is empty and every rate is refused, 0 included.
    this.allowanceIkAbatements = ikInvoiceItem.AutorizedAllowanceIkAbatements ?? [];
    this.ikAbatementRate = ikInvoiceItem.IkAbatementRate ?? 0;
    // Needs both the list and the rate, so it comes after them. It stays null where the line's
    // rate isn't among the rows.
    this.uiAllowanceIkAbatementId = this.findChosenRow()?.Id ?? null;
  }

  uiGetIkInvoicedAmountHtml(): string {
    if (this.ikAbatementRate == null) return "";
    // The rate is applied to a clone, so trying out several rates never adds up on the real line.
    const preview = this.ikInvoiceItem.clone();
    preview.applyIkAbatementRateAndUpdateTotalAmount(this.ikAbatementRate, this.invoice);
    const free = preview.QualifierCode === QualifierCode.ActeGratuit ? " (indemnités gratuites)" : "";
    return `Le montant <strong>facturé</strong> et <strong>remboursé</strong> est de <strong>${toCurrencyFormat(preview.TotalAmount)}</strong>${free}`;
  }

  onAllowanceIkAbatementSelected(row: AllowanceIkAbatement | null | undefined): void {
    this.ikAbatementRate = row?.AbatementRate ?? null;
    // The amount is computed by a method and not held in a field, so the change is announced under
    // the method's name, parentheses included.
    this.notifyChange("uiGetIkInvoicedAmountHtml()");
  }

  /** The chosen rate, or null once the user has read why it is refused. */
  validateInput(): Promise<number | null> {
    // Compared with null because 0 is a rate like the others and must get through.
    if (this.ikAbatementRate == null) {
      return refuse(
        "<strong>Sélectionnez</strong> l'un des <strong>taux</strong> d'abattements <strong>autorisés</strong>.",
        "Taux d'abattement incorrect",
      );
    }
    // The rate taken over at opening may not be on offer: 20 with rows of 0 and 50 is refused
    // here, while 50 is returned.
    if (this.findChosenRow()) return Promise.resolve(this.ikAbatementRate);
    return refuse(
      "Vous devez <strong>sélectionner</strong> l'un des <strong>taux</strong> d'abattements <strong>autorisés</strong>.",
      "Taux d'abattement non autorisé",
    );
  }

  private findChosenRow(): AllowanceIkAbatement | undefined {
    return this.allowanceIkAbatements.find(({ AbatementRate }) => AbatementRate === this.ikAbatementRate);
  }
}

/**
 * Resolves only once the message is closed, so the caller waits until then and receives null.
 */
const refuse = (message: string, title: string) =>
  new Promise<null>((resolve) =>
    showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.None, () => resolve(null)),
  );
