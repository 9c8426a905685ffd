import { round } from "../../foundation/texts/amounts.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import { EditInvoiceItemAmModel } from "./EditInvoiceItemAmModel.js";

/** The typing of the complementary part of a line or of a whole invoice. */
export class EditInvoiceItemAmcModel extends EditInvoiceItemAmModel {
  fldTitle = "Montant de la part AMC";
  whatToDoTitle = "Veuillez saisir le nouveau montant de la part complémentaire";
  showReimbursableFld = false;
  showExceedingFld = false;
  showAmoRateFld = false;

  constructor(invoiceObject: Invoice | InvoiceItem, hasComplementary: boolean) {
    super(invoiceObject, hasComplementary);
    // A derived model has no fields yet, and recalculates once it has.
    if (this.isAmc()) this.recalculateAmValues();
  }

  isAmo(): boolean {
    return false;
  }

  isAmc(): boolean {
    return !this.isAmo();
  }

  getSpecificTotal(): number {
    return this.isAmo() ? this.totalAmo : this.totalAmc;
  }

  /** Takes an amount as it is typed, or the current one. A refused amount only changes the message. */
  recalculateAmValues(typed?: number | null): boolean {
    const amount = round(typed ?? this.totalAmc, 2);
    if (!this.accepts("AMC", amount, round(this.totalAmount - this.totalAmo, 2))) return false;
    this.show(this.totalAmo, amount);
    return true;
  }
}
