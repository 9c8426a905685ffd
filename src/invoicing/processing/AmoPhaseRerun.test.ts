import { expect, it, vi } from "vitest";
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { first, last } from "../../foundation/lists/elements.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { openPhasePractice } from "../../rules/amo/phase/amoPhase.fixture.js";
import { openPractice } from "../../simulation/practice/practice.fixture.js";
import { rerunAmoPhase, withCurrentAmoParts } from "./AmoPhaseRerun.js";
import { holdAmoPhases } from "./heldAmoPhases.fixture.js";

const { Success, Cancelled, Exception } = CdcSvRuleApplyResult;

async function aRun() {
  const practice = openPractice();
  const run = await practice.invoice(await practice.prescribe({ "08:00": ["AMI 4"] }));
  run.invoice.InvoiceNumber = 11;
  const splitOff = () => Object.assign(run.invoice.clone(), { InvoiceNumber: 12 });
  return { ...run, splitOff, phases: holdAmoPhases() };
}

const numbers = (invoices: readonly Invoice[]) => invoices.map(({ InvoiceNumber }) => InvoiceNumber);

it("prices the AMO part through the real phase", async () => {
  const practice = openPhasePractice();
  const prescription = await practice.prescribe({ "08:00": ["AMI 4"] }, { location: CareLocationType.Cabinet });
  const { invoice, billingContext } = await practice.invoice(prescription);
  const rerun = () => new Promise((resolve) => rerunAmoPhase([invoice], billingContext, (...all) => resolve(all)));
  expect(await rerun()).toEqual([true, [invoice]]);
  expect([invoice.TotalAmo, invoice.isAmoPhaseRerunPending]).toEqual([7.56, false]);
  invoice.applyAmeBQualifiers(true);
  await rerun();
  expect([invoice.TotalAmount, invoice.TotalAmo]).toEqual([12.6, 0]);
});

it("makes up for a cancelled rerun before any work, until it succeeds", async () => {
  const { context, invoice, billingContext, phases } = await aRun();
  const [callback, work] = [vi.fn(), vi.fn((_list, done) => done(true))];
  rerunAmoPhase([invoice], billingContext, () => {});
  last(phases).end(Cancelled);

  withCurrentAmoParts(context, [invoice], callback, work);
  last(phases).end(Cancelled);
  expect([callback.mock.calls, work.mock.calls]).toEqual([[[false]], []]);

  invoice._bySoftPricingExecuted = true;
  withCurrentAmoParts(context, [invoice], callback, work);
  last(phases).end(Success);
  withCurrentAmoParts(context, [invoice], callback, work);
  expect([callback.mock.calls.flat(), phases.length]).toEqual([[false, true, true], 3]);
  expect(invoice._bySoftPricingExecuted).toBe(false);
});

it.each([
  [Success, true],
  [Cancelled, false],
  [Exception, false],
])("an invoice that is split off joins the run when the phase ends with %i", async (result, success) => {
  const { context, invoice, phases, splitOff } = await aRun();
  const callback = vi.fn();
  const worked: number[] = [];
  invoice.isAmoPhaseRerunPending = true;
  withCurrentAmoParts(context, [invoice], callback, (list, done) => {
    worked.push(...numbers(list));
    done(true);
  });
  const phase = first(phases);
  phase.invoices.push(splitOff());
  phase.end(result, result === Exception ? null : phase.invoices);

  expect([callback.mock.calls, worked]).toEqual([[[success]], success ? [11, 12] : []]);
  expect(numbers(context.getInvoices())).toEqual([11, 12]);
  expect(context.getInvoices().map((part) => part.isAmoPhaseRerunPending)).toEqual([!success, !success]);
});
