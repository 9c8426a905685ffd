import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { round } from "../../foundation/texts/amounts.js";
import { ObservableObject } from "../../platform/ObservableObject.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";

/** The amounts on the screens where an insurer's part is typed. Whoever opened the screen applies what it returns. */
export class EditInvoiceItemAmModel extends ObservableObject {
  totalAmount: number;
  totalAmo: number;
  totalAmc: number;
  totalPatientToPay: number;
  /** Why the last amount was refused; empty once one is accepted. */
  validationMessage?: string;

  constructor(
    invoiceObject: Invoice | InvoiceItem,
    public hasComplementary: boolean,
  ) {
    super();
    this.totalAmount = invoiceObject.TotalAmount;
    this.totalAmo = invoiceObject.TotalAmo;
    this.totalAmc = "TotalAmcMax" in invoiceObject ? invoiceObject.TotalAmcMax : invoiceObject.TotalAmc;
    this.totalPatientToPay = invoiceObject.TotalPatientToPay;
  }

  showInvalidMessage(): void {
    showAndCallback(this.validationMessage ?? "", "Erreur de saisie");
  }

  /** Whether an amount lies between 0 and the maximum. The message says why not. */
  protected accepts(this: EditInvoiceItemAmModel, part: "AMO" | "AMC", amount: number, maximum: number): boolean {
    const isTooHigh = !(amount <= round(maximum, 2));
    const tooHigh = `Veuillez saisir une part ${part} inférieure ou égale à ${maximum.toFixed(2)} €.`;
    const negative = `Veuillez saisir une part ${part} positive ou nulle.`;
    this.set("validationMessage", amount < 0 ? negative : isTooHigh ? tooHigh : "");
    return !this.validationMessage;
  }

  /** The patient pays what both parts leave. */
  protected show(this: EditInvoiceItemAmModel, amo: number, amc: number): void {
    this.set("totalAmo", amo);
    this.set("totalAmc", amc);
    this.set("totalPatientToPay", round(Math.max(this.totalAmount - amo - amc, 0), 2));
  }
}
