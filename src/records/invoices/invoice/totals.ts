/*
 * Derives an invoice's period, exemption code and totals from its lines. The totals sum what the
 * lines already hold, so the lines must be priced first. updateTotals caps the complementary part,
 * then hands over to updatePatientAmount, which sets the patient's share and brings the STS totals
 * group up to date when the invoice has a buffer.
 */
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { sum } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { round } from "../../../foundation/texts/amounts.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { STSAssistanceContent } from "../../groups/sts/STSAssistanceContent.js";
import { toGroup1910 } from "../groupWriting/addInvoicingGroups.js";
import { setPatientShare } from "../setPatientShare.js";
import type { Invoice } from "./Invoice.js";

export function updatePeriod(this: Invoice): void {
  if (!this.InvoiceItems.length) return;
  // The ends are taken by position, without comparing dates, so the lines must already be in date
  // order.
  this.PeriodBegin = first(this.InvoiceItems).RdvDate;
  this.PeriodEnd = last(this.InvoiceItems).RdvDate;
}

export function updateExemptionCode(this: Invoice): void {
  const codes = distinct(this.InvoiceItems.map((line) => line.ExemptionCode));
  // Two lines with "0" give "0", while two different codes give Multiple.
  if (!codes.length) this.ExemptionCode = ExemptionCode.NoExemption;
  else this.ExemptionCode = codes.length > 1 ? ExemptionCode.Multiple : first(codes);
}

export function updateTotals(this: Invoice): void {
  const total = (name: "TotalAmount" | "TotalAmo" | "TotalAmc") =>
    round(
      sum(this.InvoiceItems, (line) => line[name]),
      2,
    );
  this.TotalAmount = total("TotalAmount");
  this.TotalAmo = total("TotalAmo");
  this.TotalAmoMax = this.TotalAmo;
  // Even a forced complementary part can't exceed what the AMO leaves.
  const amc = this.TotalAmcForcing ? this.TotalAmc : total("TotalAmc");
  // On a visit of 19.55 with 11.73 from the AMO, a forced 10 comes down to 7.82. The difference is
  // rounded because subtracting decimals can leave a stray fraction.
  this.TotalAmc = Math.min(amc, round(this.TotalAmount - this.TotalAmoMax, 2));
  this.TotalAmcMax = this.TotalAmc;
  this.updatePatientAmount();
}

export function updatePatientAmount(this: Invoice): void {
  setPatientShare(this, this.TotalAmoMax, this.TotalAmcMax, this);
  if (this.stsBuffer) refreshTotalsGroup(this, this.stsBuffer);
}

/** An AMC total keeps the form that the STS gave it, and is left for them to fill while a line's amount is, unless typed. */
function refreshTotalsGroup(invoice: Invoice, buffer: STSAssistanceContent): void {
  const fresh = toGroup1910(invoice, false);
  buffer.G1910 ??= fresh;
  const group = buffer.G1910;
  for (const field of ["P02", "P03", "P04"] as const) group[field] = fresh[field];
  const isPriced = invoice.TotalAmcForcing || invoice.InvoiceItems.every((line) => line.isAmcAmountOnStsBuffer());
  for (const field of ["P05", "P06"] as const) {
    // Comparing as integers keeps a value that differs from the fresh one only by its leading
    // zeros. Once the lines are priced, an empty field still stays empty.
    if (!isPriced) group[field] = "";
    else if (group[field] && toInteger(group[field]) !== toInteger(fresh[field])) group[field] = fresh[field];
  }
}
