import fc from "fast-check";
import { expect, test } from "vitest";
import { AmoCoverageText } from "../codes/amo/AmoCoverageText.js";
import { CareLocationType } from "../codes/prescriptions/CareLocationType.js";
import { sum } from "../foundation/lists/ordering.js";
import type { InvoiceContext } from "../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { Invoice } from "../records/invoices/invoice/Invoice.js";
import { openBothPhases } from "./bothPhases.fixture.js";
import { type Care, generatedCare } from "./generatedCare.fixture.js";

// The seed is fixed so that a run can be repeated. To hunt for faults, change it and raise the number of runs.
const runs = { seed: 20210315, numRuns: 80 };
const timeout = 60_000;

const shares = ["TotalAmount", "TotalAmo", "TotalAmc", "TotalPatient", "TotalPatientToPay"] as const;
const invoiceAmounts = [...shares, "TotalAmoMax", "TotalAmcMax"] as const;
const lineAmounts = [...shares, "AllowancePrice", "IncreasePrice", "ReimbursableBasis", "ExceedingAmount"] as const;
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

const cents = (amount: number | null) => Math.round((amount ?? Number.NaN) * 100);

const entriesOf = <T, Name extends keyof T>(record: T, names: readonly Name[]) =>
  names.map((name) => [name, record[name]] as const);

function expectWholeCents(invoice: Invoice): void {
  const ofLines = invoice.InvoiceItems.flatMap((line) => entriesOf(line, lineAmounts));
  const amounts = [...entriesOf(invoice, invoiceAmounts), ...ofLines];
  expect(amounts.filter(([, amount]) => !Object.is(amount, Math.abs(cents(amount)) / 100))).toEqual([]);
}

function expectSharesToMakeUpFees(invoice: Invoice): void {
  const lines = invoice.InvoiceItems;
  for (const { TotalAmount, TotalAmo, TotalAmc, TotalPatient, TotalPatientToPay } of [invoice, ...lines]) {
    const paidDirectly = (invoice.AmoPayingThird ? TotalAmo : 0) + (invoice.AmcPayingThird ? TotalAmc : 0);
    expect(cents(TotalAmo + TotalAmc + TotalPatient), "the three shares").toBe(cents(TotalAmount));
    expect(cents(paidDirectly + TotalPatientToPay), "what the nurse receives").toBe(cents(TotalAmount));
  }
  for (const name of shares) expect(cents(invoice[name]), name).toBe(sum(lines, (line) => cents(line[name])));
}

function expectGroup1910ToSumItsLines(invoice: Invoice): void {
  const { G16X0, G1910 } = invoice.toFsvGroups();
  const lines = G16X0 ?? [];
  const fees = sum(lines, (line) => cents(line.getTotalAmount()));
  const amo = sum(lines, (line) => cents(line.getAmoAmount()));
  const amc = sum(lines, (line) => cents(line.getAmcAmount()));
  const fields = [G1910?.P01, G1910?.P02, G1910?.P03, G1910?.P04, G1910?.P05, G1910?.P06];
  expect(fields.map(Number)).toEqual([lines.length, fees, amo, fees - amo, amc, amc]);
  expect([fees, amo]).toEqual([cents(invoice.TotalAmount), cents(invoice.TotalAmo)]);
}

const outcomeOf = (context: InvoiceContext) =>
  Array.from(context.getInvoices(), (invoice) => ({
    ...Object.fromEntries(entriesOf(invoice, [...invoiceAmounts, "InvoiceNumber", "ExemptionCode", "AmcFlowType"])),
    lines: invoice.InvoiceItems.map((line) => Object.fromEntries(entriesOf(line, [...quotation, ...lineAmounts]))),
  }));

/** Cases that once failed, as the seed may not meet them. */
const found = (care: Partial<Care>): [Care] => [
  {
    visits: [],
    from: "05/03/2021",
    days: 1,
    location: CareLocationType.Domicile,
    kilometers: 0,
    coverage: AmoCoverageText.NoExemption,
    complementary: "none",
    hasCovid: false,
    isElectronic: true,
    isStsOn: false,
    isThirdPaying: true,
    answer: 0,
    ...care,
  },
];

const nightInjections = [{ time: "21:00", acts: [{ name: "ISCI" }, { name: "IM" }] }];

test("the amounts are whole cents, and add up on each line, each invoice and its groups", { timeout }, async () => {
  const { invoice } = openBothPhases();
  const addsUp = fc.asyncProperty(generatedCare, async (care) => {
    const invoices = (await invoice(care)).getInvoicableItemsInvoices();
    // A package that is entered as free isn't invoiced, and may have been the only act.
    fc.pre(invoices.length > 0);
    for (const each of invoices) {
      expectWholeCents(each);
      expectSharesToMakeUpFees(each);
      if (care.isElectronic) expectGroup1910ToSumItsLines(each);
    }
  });
  // The patient's share was a negative zero.
  const examples = [found({ visits: [{ time: "08:00", acts: [{ name: "BSB" }] }], complementary: "cmuC" })];
  await fc.assert(addsUp, { ...runs, examples });
});

test("running the phases again changes nothing", { timeout }, async () => {
  const { invoice, runAgain } = openBothPhases();
  const isStable = fc.asyncProperty(generatedCare, async (care) => {
    const context = await invoice(care);
    const before = outcomeOf(context);
    await runAgain(context, care);
    expect(outcomeOf(context)).toEqual(before);
    if (care.isElectronic) for (const each of context.getInvoicableItemsInvoices()) expectGroup1910ToSumItsLines(each);
  });
  const examples = [
    // The half act came before the full one, and then took its Covid supplement.
    found({ visits: nightInjections, complementary: "ameB" }),
    found({ visits: nightInjections, complementary: "ameB", hasCovid: true }),
  ];
  await fc.assert(isStable, { ...runs, examples });
});
