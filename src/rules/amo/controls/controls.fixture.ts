/*
 * Prepares a simulated practice with two invoices for tests of the control schema, and returns the
 * objects they change together with helpers to run it. A test first alters the invoices, patient,
 * tables or card, then calls run, then reads ending or titles. The endings list is shared by all
 * runs of one opened practice.
 */
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first, single } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import { getAllowance } from "../../../records/acts/lookups/rows.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import { chosenCard } from "../../../records/vitale/vitale.fixture.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { SchemaSC1 } from "./SchemaSC1.js";

/**
 * Takes the first row with the code, so later rows of the same code are not reached.
 */
export const rowOf = <Row extends { AllowanceCode: string }>(rows: readonly Row[], code: string): Row =>
  first(rows, (row) => row.AllowanceCode === code);

/** Two invoices that pass the control schema, of 1 and of 2 March 2021: the acts at 08:00, each with its IFA. */
export async function openControls(mode = SecureType.SV_Degraded, acts = ["AMI 4"]) {
  const practice = openPractice();
  const options = { withCps: true, values: { SecureType: mode } };
  // Both prescriptions share the mode and acts and differ only in their start date, so a rule can
  // be tried on more than one invoice in a run.
  const { invoices, billingContext: tables } = await practice.invoice(
    await practice.prescribe({ "08:00": acts }, options),
    await practice.prescribe({ "08:00": acts }, { ...options, from: "02/03/2021" }),
  );
  // The allowances come from the same tables that the schema receives. They are attached once,
  // here, so a test that changes a line's code must also replace its allowance.
  for (const line of invoices.flatMap((invoice) => invoice.InvoiceItems)) {
    line.allowance = getAllowance(tables.allowances, line.AllowanceCode);
  }
  const invoice = first(invoices);
  const patient = required(invoice, "Patient");
  const endings: { result: string; failure: CdcSvRuleException | null }[] = [];
  return {
    ...practice,
    tables,
    invoices,
    invoice,
    patient,
    line: first(invoice.InvoiceItems),
    fund: required(required(invoice, "AmoSupport"), "Amo"),
    // The copy is shallow: an object given as a value is then shared by both invoices.
    setAll(values: Partial<Invoice>) {
      for (const each of invoices) Object.assign(each, values);
    },
    /** The changes are to the card's groups 104 and 101. */
    readCard: (...changes: Parameters<typeof chosenCard>) => patient.setVitale(chosenCard(...changes)),
    /** Runs the schema and gives these answers, one a box. */
    run(...answers: string[]) {
      // Each run gets a new schema, so the quotations accepted despite the age start empty again.
      new SchemaSC1(tables).applyRules(invoices, (result, failure) =>
        endings.push({ result: CdcSvRuleApplyResult[result], failure }),
      );
      for (const answer of answers) practice.host.press(answer);
    },
    // Expects one ending in total, so a test that completes two runs cannot use it.
    ending: () => single(endings),
    titles: () => practice.alerts().map(({ title }) => title),
  };
}

export type Controls = Awaited<ReturnType<typeof openControls>>;
