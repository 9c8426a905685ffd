import { round } from "../../../foundation/texts/amounts.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { getFsvFieldValueString, toNumber } from "../formats/fsvFields.js";
import { toTotalField } from "./amountFields.js";

/** The totals of an invoice. */
export class Group1910 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  /** The insured's share: all that the mandatory insurer doesn't pay. */
  P04: string | null = null;
  // The complementary part: in theory, and as it is reimbursed.
  P05: string | null = null;
  P06: string | null = null;

  /** The STS only compute complementary totals that are left empty. */
  loadFromDB(invoice: Invoice, forStsCall: boolean): void {
    const isAmcSent = invoice.isElectronicAmcFlow();
    const isLeftToSts = forStsCall && !invoice.TotalAmcForcing;
    this.P01 = getFsvFieldValueString(invoice.InvoiceItems.length, 3);
    this.P02 = toTotalField(invoice.TotalAmount);
    this.P03 = toTotalField(invoice.TotalAmo);
    this.P04 = toTotalField(round(invoice.TotalAmount - invoice.TotalAmo, 2));
    this.P05 = toTotalField(isAmcSent ? invoice.TotalAmc : 0, isLeftToSts);
    this.P06 = toTotalField(isAmcSent ? invoice.TotalAmcMax : 0, isLeftToSts);
  }

  completeInvoice(invoice: Invoice): void {
    invoice.TotalAmount = toNumber(this.P02, true);
    invoice.TotalAmo = invoice.TotalAmoMax = toNumber(this.P03, true);
    invoice.TotalAmc = invoice.TotalAmcMax = toNumber(this.P06, true);
  }
}
