import { round } from "../../foundation/texts/amounts.js";
import { copyShares, followTypedAmoAmount, type Shares } from "../../records/invoices/invoice/followAmoAmount.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import { EditInvoiceItemAmcModel } from "./EditInvoiceItemAmcModel.js";

/** The typing of the mandatory part of a line, which carries the complementary part along. */
export class EditInvoiceItemAmoModel extends EditInvoiceItemAmcModel {
  override fldTitle = "Montant de la part AMO";
  override whatToDoTitle = "Veuillez saisir le nouveau montant de la part obligatoire";
  override showReimbursableFld = true;
  override showExceedingFld = true;
  override showAmoRateFld = true;
  /** An invoice has none, so its model refuses every amount. */
  reimbursableBasis?: number;
  exceedingAmount?: number;
  amoRate: number;
  /** Each amount is compared with these, not with the keystroke before. */
  private readonly _atOpening?: Shares;

  constructor(invoiceObject: Invoice | InvoiceItem, hasComplementary: boolean) {
    super(invoiceObject, hasComplementary);
    this.amoRate = invoiceObject.AmoRate;
    if (!(invoiceObject instanceof InvoiceItem)) return;
    this.reimbursableBasis = invoiceObject.ReimbursableBasis;
    this.exceedingAmount = invoiceObject.ExceedingAmount;
    this._atOpening = copyShares(invoiceObject);
    this.recalculateAmValues();
  }

  override isAmo(): boolean {
    return true;
  }

  override recalculateAmValues(typed?: number | null): boolean {
    const amount = round(typed ?? this.totalAmo, 2);
    if (!this._atOpening || !this.accepts("AMO", amount, this._atOpening.ReimbursableBasis)) return false;
    this.show(amount, this.hasComplementary ? followTypedAmoAmount(this._atOpening, amount) : this.totalAmc);
    return true;
  }
}
