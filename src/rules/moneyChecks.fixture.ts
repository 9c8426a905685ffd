/*
 * Holds checks on the money of a single invoice, and a plain copy of its amounts for comparing two
 * states. The checks work in whole cents and fail through `expect`; they read an invoice that has
 * already been priced. They don't depend on each other, so they may be called in any order.
 */
import { expect } from "vitest";
import { sum } from "../foundation/lists/ordering.js";
import type { Invoice } from "../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../records/invoices/line/InvoiceItem.js";

/**
 * The part that invoices and lines have in common; the two lists below add what only one of them
 * is checked for.
 */
const shares = ["TotalAmount", "TotalAmo", "TotalAmc", "TotalPatient", "TotalPatientToPay"] as const;
const lineAmounts = [...shares, "AllowancePrice", "IncreasePrice", "ReimbursableBasis", "ExceedingAmount"] as const;
const invoiceAmounts = [...shares, "TotalAmoMax", "TotalAmcMax"] as const;

/**
 * Null gives NaN instead of 0, so a missing amount can't look like a zero one.
 */
const cents = (amount: number | null) => Math.round((amount ?? Number.NaN) * 100);

function expectWholeCents(invoice: Invoice): void {
  const amounts = [
    ...invoiceAmounts.map((name) => [name, invoice[name]] as const),
    ...invoice.InvoiceItems.flatMap((line) => lineAmounts.map((name) => [name, line[name]] as const)),
  ];
  // Keeps the amounts that aren't exactly their own rounded value: 12.34 passes, while 12.345, -0,
  // -1 and null are listed with their names.
  expect(amounts.filter(([, amount]) => !Object.is(amount, Math.abs(cents(amount)) / 100))).toEqual([]);
}

function expectSharesToMakeUpFees(invoice: Invoice): void {
  for (const { TotalAmount, TotalAmo, TotalAmc, TotalPatient, TotalPatientToPay } of [
    invoice,
    ...invoice.InvoiceItems,
  ]) {
    // What the funds pay directly depends on the invoice's flags, for its lines as well. With only
    // the AMO flag set, fees of 10 and an AMO share of 6, the patient has 4 to pay.
    const paidDirectly = (invoice.AmoPayingThird ? TotalAmo : 0) + (invoice.AmcPayingThird ? TotalAmc : 0);
    expect(cents(TotalAmo + TotalAmc + TotalPatient), "the three shares").toBe(cents(TotalAmount));
    expect(cents(paidDirectly + TotalPatientToPay), "what the nurse receives").toBe(cents(TotalAmount));
  }
  // Ties the invoice to its lines; an invoice without lines must therefore have zero in each
  // share.
  for (const name of shares)
    expect(cents(invoice[name]), name).toBe(sum(invoice.InvoiceItems, (line) => cents(line[name])));
}

function expectGroup1910ToSumItsLines(invoice: Invoice): void {
  // For any other way of securing, the check ends here without having compared anything.
  if (invoice.SecureType !== SecureType.SV_Degraded) return;
  const { G16X0, G1910 } = invoice.toFsvGroups();
  const lines = G16X0 ?? [];
  const fees = sum(lines, (line) => cents(line.getTotalAmount()));
  const amo = sum(lines, (line) => cents(line.getAmoAmount()));
  const amc = sum(lines, (line) => cents(line.getAmcAmount()));
  const fields = [G1910?.P01, G1910?.P02, G1910?.P03, G1910?.P04, G1910?.P05, G1910?.P06];
  // P04 must be the fees less the AMO share: 10 and 6 give 4. The AMC share is expected in both
  // P05 and P06. A missing field turns into NaN and fails.
  expect(fields.map(Number)).toEqual([lines.length, fees, amo, fees - amo, amc, amc]);
}

import { SecureType } from "../codes/secureTypes/SecureType.js";

/**
 * A shallow copy: amounts that are assigned to the record later don't change it, but an object
 * among the fields is still shared.
 */
const pick = <T>(record: T, names: readonly (keyof T)[]) =>
  Object.fromEntries(names.map((name) => [name, record[name]]));

const quotation = [
  "LineNumber",
  "MainLineNumber",
  "RdvDate",
  "AllowanceCode",
  "InvoiceQuantity",
  "InvoiceCoefficient",
  "IncreaseCode",
  "QualifierCode",
  "AmoRate",
  "ExemptionCode",
] as const;

/**
 * Take it before and after an operation to compare the two. The invoice number is included, so two
 * separate invoicings that reserve different numbers won't be equal.
 */
export const amountsOf = (invoice: Invoice) => ({
  ...pick(invoice, [...invoiceAmounts, "InvoiceNumber", "ExemptionCode", "AmcFlowType"]),
  lines: Array.from(invoice.InvoiceItems, (line: InvoiceItem) => pick(line, [...quotation, ...lineAmounts])),
});
export const checks = { expectWholeCents, expectSharesToMakeUpFees, expectGroup1910ToSumItsLines };
