import { AmoPhaseMode } from "../../codes/amo/AmoPhaseMode.js";
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { engine } from "../../shared.js";
import type { BillingContext } from "../contexts/BillingContext.js";
import type { InvoiceContext } from "../contexts/invoicingRun/InvoiceContext.js";
import { guarded, type Resume } from "./guarded.js";

/**
 * Runs the AMO phase again on invoices whose complementary changes their AMO part. They stay flagged until it has
 * succeeded. It may split them, also before it fails: the callback always gets all that now stand for them.
 */
export function rerunAmoPhase(
  invoices: readonly Invoice[],
  billingContext: BillingContext,
  callback: (success: boolean, invoices: Invoice[]) => void,
): void {
  // The phase puts its splits into the list that it is given, which is all that is left of them after an exception.
  const treated = [...invoices];
  for (const invoice of treated) invoice.isAmoPhaseRerunPending = true;
  guarded(callback, [false, treated], (done, resume) => {
    new engine.SchemaPhaseAmo(billingContext, AmoPhaseMode.Invoicing).applyRules(
      treated,
      resume((_step, result, _failure, returned) => {
        const success = result === CdcSvRuleApplyResult.Success;
        const resulting = [...(returned ?? treated)];
        for (const invoice of [...invoices, ...resulting]) {
          invoice.isAmoPhaseRerunPending = !success;
          // The complementary part follows from the AMO part.
          invoice.resetStsPricingExecution();
        }
        done(success, resulting);
      }),
    );
  });
}

/** The same for some invoices of a list, which takes in those that are split off: see `withCurrentAmoParts`. */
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
    addSplitOffInvoices(list, resulting);
    callback(success);
  });
}

/**
 * Frames work on the complementary part, such as the AMC phase. The reruns that failed or were cancelled are made up
 * for first, or it fails. The work gets a list of its own, and whatever its outcome, the invoices that were split off
 * into that list join the run and its screen.
 */
export function withCurrentAmoParts(
  context: InvoiceContext,
  invoices: readonly Invoice[],
  callback: (success: boolean) => void,
  work: (invoices: Invoice[], done: (success: boolean) => void, resume: Resume) => void,
): void {
  const [given, list] = [[...invoices], [...invoices]];
  const joinRun = (success: boolean) => {
    if (list.length > given.length) context.replaceInvoices(given, list);
    callback(success);
  };
  guarded(joinRun, [false], (done, resume) => {
    const pending = list.filter((invoice) => invoice.isAmoPhaseRerunPending);
    if (!pending.length) return work(list, done, resume);
    const goOn = resume((success: boolean) => (success ? work(list, done, resume) : done(false)));
    rerunAmoPhaseWithin(list, pending, context.requireBillingContext(), goOn);
  });
}

/** Each invoice that the list lacks goes behind the one that it follows in `resulting`. */
export function addSplitOffInvoices(list: Invoice[], resulting: readonly Invoice[]): void {
  let position = list.length;
  for (const invoice of resulting) {
    if (!list.includes(invoice)) list.splice(position, 0, invoice);
    position = list.indexOf(invoice) + 1;
  }
}
