import { QualifierCode } from "../../codes/acts/QualifierCode.js";
import { AmoPhaseMode } from "../../codes/amo/AmoPhaseMode.js";
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { ForcageIndic3 } from "../../codes/invoices/ForcageIndic3.js";
import { guarded, type Resume } from "../../foundation/exceptions/guarded.js";
import { remove } from "../../foundation/lists/editing.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { engine } from "../../shared.js";
import type { BillingContext } from "../contexts/BillingContext.js";
import type { InvoiceContext } from "../contexts/invoicingRun/InvoiceContext.js";

const { F5 } = ForcageIndic3;

/**
 * Runs the AMO phase again on invoices whose complementary changes their AMO part. They stay flagged until it has
 * succeeded. It may split them, also before it fails, and the user may drop or empty one: the callback always gets
 * all that now stand for them.
 */
export function rerunAmoPhase(
  invoices: readonly Invoice[],
  billingContext: BillingContext,
  callback: (success: boolean, invoices: Invoice[]) => void,
): void {
  // The phase puts its splits into the list that it is given, which is all that is left of them after an exception.
  const treated = [...invoices];
  for (const invoice of treated) {
    invoice.isAmoPhaseRerunPending = true;
    // The complementary part follows from the AMO part, and the STS groups would carry the old one into the FSE.
    invoice.resetStsPricingExecution();
    invoice.removeAllStsBuffer();
  }
  const restoreTypedParts = noteTypedAmoParts(treated);
  const end: typeof callback = (success, resulting) => {
    restoreTypedParts(resulting);
    callback(success, resulting);
  };
  guarded(end, [false, treated], (done, resume) => {
    new engine.SchemaPhaseAmo(billingContext, AmoPhaseMode.Invoicing).applyRules(
      treated,
      resume((_step, result, failure, returned) => {
        const success = result === CdcSvRuleApplyResult.Success;
        if (result === CdcSvRuleApplyResult.Restart) {
          billingContext.areInvoicesOutdated = true;
          if (failure?.newPrescriptionId) billingContext.correctedPrescriptionIds.push(failure.newPrescriptionId);
        }
        const resulting = [...(returned ?? treated)];
        for (const invoice of resulting) invoice.isAmoPhaseRerunPending = !success || !hasActs(invoice);
        done(success, resulting);
      }),
    );
  });
}

/** The phase computes every AMO part anew. One that the user typed stands, unless the AMO no longer pays for the line. */
function noteTypedAmoParts(invoices: readonly Invoice[]): (resulting: readonly Invoice[]) => void {
  const lines = invoices.flatMap((invoice) => [...invoice.InvoiceItems]);
  const typed = new Map(lines.filter((line) => line.AmoForcingCode === F5).map((line) => [line, line.TotalAmo]));
  return (resulting) => {
    for (const invoice of resulting) {
      for (const line of invoice.InvoiceItems) {
        const amount = typed.get(line);
        if (amount === undefined) continue;
        if (line.QualifierCode === QualifierCode.NonRemboursableAMO) line.removeAmoForcing_3(F5);
        else invoice.applyAmoAmount(amount, line, false);
      }
    }
  };
}

/**
 * The same for some invoices of a list, which follows the result: see `withCurrentAmoParts`. Where the user has taken
 * an invoice out of the run it answers false, so that the work on the list ends and the user sees what remains.
 */
export function rerunAmoPhaseWithin(
  list: Invoice[],
  invoices: readonly Invoice[],
  billingContext: BillingContext,
  callback: (success: boolean) => void,
): void {
  if (!invoices.length) {
    callback(true);
    return;
  }
  rerunAmoPhase(invoices, billingContext, (success, resulting) => {
    updateList(list, invoices, resulting);
    callback(success && !invoices.some((invoice) => invoice.isAmoPhaseRerunPending));
  });
}

/**
 * Frames work on the complementary part, such as the AMC phase. The reruns that failed or were cancelled are made up
 * for first, or it fails. The work gets a list of its own, and whatever its outcome, the run and its screen take
 * over what reruns have made of that list.
 */
export function withCurrentAmoParts(
  context: InvoiceContext,
  invoices: readonly Invoice[],
  callback: (success: boolean) => void,
  work: (invoices: Invoice[], done: (success: boolean) => void, resume: Resume) => void,
): void {
  const list = [...invoices];
  const joinRun = expectRerun(context, invoices);
  const end = (success: boolean) => {
    joinRun(list);
    callback(success);
  };
  guarded(end, [false], (done, resume) => {
    const pending = list.filter((invoice) => invoice.isAmoPhaseRerunPending);
    if (!pending.length) return work(list, done, resume);
    const goOn = resume((success: boolean) => (success ? work(list, done, resume) : done(false)));
    rerunAmoPhaseWithin(list, pending, context.requireBillingContext(), goOn);
  });
}

/**
 * Called before a rerun, it gives the function that puts the result into the run and onto its screen. That function
 * answers with the invoices to go on with.
 */
export function expectRerun(
  context: InvoiceContext,
  invoices: readonly Invoice[],
): (resulting: readonly Invoice[]) => Invoice[] {
  // The run finds the screen's edited copies by their numbers, which a rerun may exchange without any split.
  const outline = (list: readonly Invoice[]) => list.map((one) => [one.InvoiceNumber, hasActs(one)]).join();
  const [given, before] = [[...invoices], outline(invoices)];
  return (resulting) =>
    outline(resulting) === before ? [...resulting] : context.replaceInvoices(given, resulting).filter(hasActs);
}

const hasActs = (invoice: Invoice): boolean => invoice.isAnyInvoicableItems();

/** The dropped invoices leave the list. Each that it lacks goes behind the one that it follows in `resulting`. */
export function updateList(list: Invoice[], previous: readonly Invoice[], resulting: readonly Invoice[]): void {
  for (const invoice of previous) if (!resulting.includes(invoice)) remove(list, invoice);
  let position = list.length;
  for (const invoice of resulting) {
    if (!list.includes(invoice)) list.splice(position, 0, invoice);
    position = list.indexOf(invoice) + 1;
  }
}
