/*
 * Joins the simulated practice to NgapRules, with helpers for tests that need stored invoices or
 * expect a rule failure. The rules are given the same invoice objects that bill returns, so a test
 * can read from these what a step has changed.
 */
import { eNgapEngineMode } from "../../codes/acts/eNgapEngineMode.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { CdcSvRuleException } from "../../records/ruleFailures/CdcSvRuleException.js";
import { openPractice } from "../../simulation/practice/practice.fixture.js";
import { NgapRules } from "./NgapRules.js";
import { NgapRulesContext } from "./NgapRulesContext.js";

/** The simulated practice, with a driver over its invoices: `rulesOver(await bill({ "08:00": ["IM"] }))`. */
export function openNgapPractice(...options: Parameters<typeof openPractice>) {
  const practice = openPractice(...options);
  const { allowances, allowanceDiverses, allowancePrices, allowanceQualifiers } = practice.editingContext;
  const mode = eNgapEngineMode.InvoiceCalculation;
  const context = new NgapRulesContext(mode, allowances, allowanceDiverses, allowancePrices, allowanceQualifiers);
  return {
    ...practice,
    bill: async (...care: Parameters<typeof practice.prescribe>): Promise<Invoice> =>
      (await practice.invoice(await practice.prescribe(...care))).invoice,
    // One context serves every call; only the invoices differ.
    rulesOver: (...invoices: Invoice[]) => new NgapRules(context, invoices),
  };
}

/** As if an earlier invoicing had saved it. */
export function asStored(invoice: Invoice): Invoice {
  for (const record of [invoice, ...invoice.InvoiceItems]) {
    // Changes the records in place and returns the same invoice: references from before still
    // hold, but an Id that was read earlier no longer matches.
    Object.assign(record, { Id: Guid.newGuid(), TimeStampDatas: "1" });
  }
  return invoice;
}

/** The rule failure that a step throws, or null when it passes. */
export function failureOf(step: () => void): CdcSvRuleException | null {
  try {
    step();
    return null;
  } catch (error) {
    if (error instanceof CdcSvRuleException) return error;
    // An error of another kind must still fail the test, and not pass for a rule's refusal.
    throw error;
  }
}
