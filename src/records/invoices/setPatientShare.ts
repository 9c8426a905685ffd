import { round } from "../../foundation/texts/amounts.js";
import type { InvoiceObject } from "./InvoiceObject.js";
import type { Invoice } from "./invoice/Invoice.js";

/** What the two insurers' parts leave to the patient, of a line or of a whole invoice. */
export function setPatientShare(target: InvoiceObject, amo: number, amc: number, invoice: Invoice): void {
  const paidByAmo = invoice.AmoPayingThird ? amo : 0;
  const paidByAmc = invoice.AmcPayingThird ? amc : 0;
  target.TotalPatient = round(target.TotalAmount - amo - amc, 2);
  target.TotalPatientToPay = round(target.TotalAmount - paidByAmo - paidByAmc, 2);
}
