import { OperationalKind } from "../../../codes/invoices/OperationalKind.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { fsvDateToDate, getFsvFieldValueString, toFsvDate } from "../formats/fsvFields.js";
import { requireCard } from "./requireCard.js";

/** The identification of an invoice. */
export class Group1110 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  /** The signatory's situation on their card; it travels as a number. */
  P04: number | null = null;
  // Reserved for the number and the date of a rectified invoice.
  P05: string | null = null;
  P06: string | null = null;

  loadFromDB(invoice: Invoice): void {
    const signatory = invoice.getElectronicInvoiceSignatoryHp();
    this.P01 = getFsvFieldValueString(invoice.InvoiceNumber, 9);
    this.P02 = OperationalKind.Normal;
    this.P03 = toFsvDate(invoice.InvoiceDate);
    this.P04 = requireCard(signatory).situation.LogicalContextNumber;
    this.P05 = "";
    this.P06 = "";
  }

  getInvoiceNumber(): number {
    return toInteger(this.P01);
  }

  getInvoiceDate(): Date {
    return fsvDateToDate(this.P03 ?? "");
  }

  completeInvoice(invoice: Invoice): void {
    invoice.InvoiceNumber = this.getInvoiceNumber();
    invoice.InvoiceDate = this.getInvoiceDate();
  }
}
