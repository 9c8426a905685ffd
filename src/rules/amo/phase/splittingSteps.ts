import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { replace } from "../../../foundation/lists/editing.js";
import { getNextInvoiceIndex, getNextInvoiceNumber } from "../../../invoicing/helpers/requests/invoiceNumbers.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { SchemaCdcSvApplyRulesAbs } from "../loop/SchemaCdcSvApplyRulesAbs.js";
import type { ApplyRulesCallback } from "../loop/SchemaCdcSvBaseAbs.js";
import type { SchemaPhaseAmo } from "./SchemaPhaseAmo.js";
import type { Step, StepCallback } from "./Step.js";

const { Success, Stopped } = CdcSvRuleApplyResult;

/** Runs a schema over the invoices to treat. It may split or drop some. */
export const applySchema =
  (create: (phase: SchemaPhaseAmo) => Pick<SchemaCdcSvApplyRulesAbs, "applyRules">): Step =>
  (phase, done) => {
    const takeParts = expectParts(phase, done);
    const onApplied: ApplyRulesCallback = (result, failure, invoices) =>
      result === Success && invoices ? takeParts(invoices) : done(result, failure);
    create(phase).applyRules(phase.getToTreatInvoices(), phase._guarded(onApplied));
  };

export const splitBy =
  (split: (invoice: Invoice) => Invoice[]): Step =>
  (phase, done) => {
    const takeParts = expectParts(phase, done);
    const invoices = phase.getToTreatInvoices();
    const parts = invoices.flatMap(split);
    if (parts.length > invoices.length) takeParts(parts);
    else done(Success);
  };

/**
 * Called before a split, it gives the function that puts the parts into the phase's list. Invoices have numbers when
 * the phase is run again: the parts then take these in order, and after them new ones.
 */
function expectParts(phase: SchemaPhaseAmo, done: StepCallback): (parts: readonly Invoice[]) => void {
  const invoices = phase.getToTreatInvoices();
  const numbers = invoices.map((invoice) => invoice.InvoiceNumber).filter((number) => number > 0);
  const undoSplits = numbers.length ? invoices.map(noteLines) : [];

  return (parts) => {
    const accept = () => {
      phase.updateInvoicesList(parts);
      done(Success);
    };
    if (!numbers.length || parts.length <= invoices.length) return accept();
    getNextInvoiceIndex(
      parts.length - numbers.length,
      phase._guarded((firstReserved) => {
        giveNumbers(parts, numbers, firstReserved);
        accept();
      }),
      phase._guarded((result) => {
        for (const undo of undoSplits) undo();
        result.showError(() => done(Stopped));
      }),
    );
  };
}

function giveNumbers(parts: readonly Invoice[], held: readonly number[], firstReserved: number): void {
  let reserved = firstReserved;
  for (const [i, part] of parts.entries()) {
    part.InvoiceNumber = held[i] ?? reserved;
    if (i >= held.length) reserved = getNextInvoiceNumber(reserved);
  }
}

/** Gives the function that hands the invoice its lines back, which would be lost with parts that got no number. */
function noteLines(invoice: Invoice): () => void {
  const lines = [...invoice.InvoiceItems];
  const positions = lines.map(({ LineNumber, MainLineNumber }) => ({ LineNumber, MainLineNumber }));
  return () => {
    for (const [i, line] of lines.entries()) Object.assign(line, positions[i]);
    replace(invoice.InvoiceItems, lines);
    invoice.updatePeriod();
    invoice.updateTotals();
    invoice.updateExemptionCode();
  };
}
