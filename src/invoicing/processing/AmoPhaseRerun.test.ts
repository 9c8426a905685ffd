/*
 * Checks how a rerun of the AMO phase changes amounts, flags and lists of invoices. The first two
 * tests run the real phase and compare amounts. The others start from `aRun`, whose phases wait in
 * a list until the test ends them with a result of its choice, so failure, splitting and the
 * user's answers can be played through without the rules. `twoOnScreen` builds on it for the cases
 * where the run and its screen hold different copies of an invoice.
 */
import { expect, it, vi } from "vitest";
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { clear } from "../../foundation/lists/editing.js";
import { first, last } from "../../foundation/lists/elements.js";
import { STSAssistanceContent } from "../../records/groups/sts/STSAssistanceContent.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { CdcSvRuleException } from "../../records/ruleFailures/CdcSvRuleException.js";
import { openPhasePractice } from "../../rules/amo/phase/amoPhase.fixture.js";
import { openPractice } from "../../simulation/practice/practice.fixture.js";
import { rerunAmoPhase, withCurrentAmoParts } from "./AmoPhaseRerun.js";
import { holdAmoPhases } from "./heldAmoPhases.fixture.js";

const { Success, Cancelled, Restart, Exception } = CdcSvRuleApplyResult;

/**
 * The phases are held only after the first invoicing is through, so `phases` contains just those
 * that the test itself starts.
 */
async function aRun() {
  const practice = openPractice();
  const run = await practice.invoice(await practice.prescribe({ "08:00": ["AMI 4"] }));
  run.invoice.InvoiceNumber = 11;
  // Each call clones the invoice as it stands at that moment, which is why `twoOnScreen` sets the
  // pending flag before it calls this.
  const splitOff = () => Object.assign(run.invoice.clone(), { InvoiceNumber: 12 });
  return { ...run, splitOff, phases: holdAmoPhases() };
}

const numbers = (invoices: readonly Invoice[]) => invoices.map(({ InvoiceNumber }) => InvoiceNumber);

it("prices the AMO part through the real phase", async () => {
  const practice = openPhasePractice();
  const prescription = await practice.prescribe({ "08:00": ["AMI 4"] }, { location: CareLocationType.Cabinet });
  const { invoice, billingContext } = await practice.invoice(prescription);
  // Resolves with both arguments of the callback as one array, so the test sees the success flag
  // and the resulting invoices together.
  const rerun = () => new Promise((resolve) => rerunAmoPhase([invoice], billingContext, (...all) => resolve(all)));
  expect(await rerun()).toEqual([true, [invoice]]);
  // 7.56 is 60 % of the total of 12.6.
  expect([invoice.TotalAmo, invoice.isAmoPhaseRerunPending]).toEqual([7.56, false]);
  invoice.applyAmeBQualifiers(true);
  await rerun();
  // The total stays at 12.6 and only the AMO part falls to 0.
  expect([invoice.TotalAmount, invoice.TotalAmo]).toEqual([12.6, 0]);
});

it("keeps a typed AMO part, but for basic AME, which takes its forcing code away too", async () => {
  const practice = openPhasePractice();
  const { invoice, billingContext } = await practice.invoice(await practice.prescribe({ "08:00": ["AMI 4"] }));
  const rerun = async () => {
    await new Promise((resolve) => rerunAmoPhase([invoice], billingContext, resolve));
    const { TotalAmo, AmoForcingCode } = first(invoice.InvoiceItems);
    return [TotalAmo, AmoForcingCode, invoice.TotalAmo];
  };
  await rerun();
  invoice.applyEditedAmoAmount(5, first(invoice.InvoiceItems));
  // The typed 5 replaces the computed 7.56 on its line. The rest of the invoice adds 1.5, hence
  // 6.5 here and 7.56 + 1.5 = 9.06 at the end.
  expect(await rerun()).toEqual([5, "5", 6.5]);
  invoice.applyAmeBQualifiers(true);
  expect(await rerun()).toEqual([0, "", 0]);
  invoice.applyAmeBQualifiers(false);
  // The typed 5 doesn't come back: with its forcing code gone, the line is no longer noted before
  // the phase, and the computed amount stands.
  expect(await rerun()).toEqual([7.56, "", 9.06]);
});

it("tells the run which prescription was corrected, for invoices that are built anew", async () => {
  const { invoice, billingContext, phases } = await aRun();
  rerunAmoPhase([invoice], billingContext, () => {});
  const failure = Object.assign(new CdcSvRuleException(), { newPrescriptionId: "copy" });
  // With `undefined` the phase returns its own list. Restart is no success, but the only result
  // that marks the invoices as outdated and passes on the prescription's id.
  last(phases).end(Restart, undefined, failure);
  expect(billingContext).toMatchObject({ areInvoicesOutdated: true, correctedPrescriptionIds: ["copy"] });
});

it("makes up for a cancelled rerun before any work, until it succeeds", async () => {
  const { context, invoice, billingContext, phases } = await aRun();
  const [callback, work] = [vi.fn(), vi.fn((_list, done) => done(true))];
  rerunAmoPhase([invoice], billingContext, () => {});
  last(phases).end(Cancelled);

  // The cancelled rerun left the invoice flagged, so a second phase starts before the work. It is
  // cancelled too, which answers false without the work having been called.
  withCurrentAmoParts(context, [invoice], callback, work);
  last(phases).end(Cancelled);
  expect([callback.mock.calls, work.mock.calls]).toEqual([[[false]], []]);

  // Set by hand so that the last expectation can tell that the third phase has reset it.
  invoice._bySoftPricingExecuted = true;
  withCurrentAmoParts(context, [invoice], callback, work);
  last(phases).end(Success);
  // Nothing is pending after the success, so the work starts at once and the count of phases stays
  // at 3.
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
  // The flag makes `withCurrentAmoParts` start a phase at once. Without it the work would run
  // directly and `phases` would be empty.
  invoice.isAmoPhaseRerunPending = true;
  withCurrentAmoParts(context, [invoice], callback, (list, done) => {
    worked.push(...numbers(list));
    done(true);
  });
  const phase = first(phases);
  phase.invoices.push(splitOff());
  // After an exception the phase returns null. The split is then found only because it was pushed
  // into the very list that the rerun gave to the phase.
  phase.end(result, result === Exception ? null : phase.invoices);

  // The split 12 enters the run whatever the result, but the work sees it only after a success.
  // Otherwise both invoices go on owing a rerun.
  expect([callback.mock.calls, worked]).toEqual([[[success]], success ? [11, 12] : []]);
  expect(numbers(context.getInvoices())).toEqual([11, 12]);
  expect(context.getInvoices().map((part) => part.isAmoPhaseRerunPending)).toEqual([!success, !success]);
});

/** The invoices 11 and 12 on their screen, both owing a rerun. The user has edited a copy of the second. */
async function twoOnScreen() {
  const run = await aRun();
  const { context, invoice, splitOff } = run;
  invoice.isAmoPhaseRerunPending = true;
  context.getInvoices().push(splitOff());
  const model = context.getShowInvoicesModel(false);
  const edited = Object.assign(splitOff(), { Id: "edited" });
  // From here on the screen holds the edited copy and the run the unedited one, both numbered 12.
  model.invoices.splice(1, 1, edited);
  const callback = vi.fn();
  withCurrentAmoParts(context, model.invoices, callback, (_list, done) => done(true));
  // `results` is the mock's live array: it is empty now and fills when the test ends the phase.
  return { ...run, model, edited, phase: first(run.phases), results: callback.mock.calls };
}

it.each<[string, (invoices: Invoice[]) => unknown, number[]]>([
  ["dropped", (invoices) => invoices.pop(), [11]],
  ["emptied, whose care is still to be archived,", (invoices) => clear(last(invoices).InvoiceItems), [11, 12]],
])("an invoice that the user's answer has %s leaves the screen, and stops the work", async (_, answer, inRun) => {
  const { context, model, phase, results } = await twoOnScreen();
  answer(phase.invoices);
  phase.end(Success);
  // The answer is false although the phase succeeded. A dropped invoice keeps the flag it got
  // before the phase, and one without acts is flagged again, so the work doesn't start.
  expect([results, numbers(model.invoices), numbers(context.getInvoices())]).toEqual([[[false]], [11], inRun]);
});

it("invoices that exchange their numbers don't take each other's place in the run", async () => {
  const { context, model, edited, phase } = await twoOnScreen();
  // The outline of numbers changes from 11, 12 to 12, 11, so the result is put into the run
  // although nothing was split. Otherwise the edited copy, now 11, would be matched with the first
  // invoice.
  first(phase.invoices).InvoiceNumber = 12;
  edited.InvoiceNumber = 11;
  phase.end(Success);
  context.updateContextWithShowInvoicesModel(model);
  expect(context.getInvoices().map(({ Id }) => Id === "edited")).toEqual([false, true]);
});

it("drops the STS groups, which hold the old amounts and which the parts of a split would share", async () => {
  const { invoice, billingContext } = await aRun();
  invoice.stsBuffer = new STSAssistanceContent();
  rerunAmoPhase([invoice], billingContext, () => {});
  // The phase is still waiting here, so the groups are gone before it starts and not as a result
  // of it.
  expect(invoice.stsBuffer).toBeNull();
});
