import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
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
    const { takeParts, undo } = expectParts(phase, done);
    const parts = phase.getToTreatInvoices();
    const count = parts.length;
    const onApplied: ApplyRulesCallback = (result, failure) => {
      if (result === Success) return takeParts(parts);
      if (parts.length > count) undo();
      done(result, failure);
    };
    create(phase).applyRules(parts, phase._guarded(onApplied));
  };

export const splitBy =
  (split: (invoice: Invoice) => Invoice[]): Step =>
  (phase, done) => {
    const { takeParts, undo } = expectParts(phase, done);
    const invoices = phase.getToTreatInvoices();
    let parts: Invoice[];
    try {
      parts = invoices.flatMap(split);
    } catch (error) {
      undo();
      throw error;
    }
    if (parts.length > invoices.length) takeParts(parts);
    else done(Success);
  };

/** The two ways in which a split ends. */
interface Split {
  /** Puts the parts into the phase's list. */
  takeParts(parts: readonly Invoice[]): void;
  /** Hands the invoices their lines back: a failed rerun leaves them in use, and the parts would be lost. */
  undo(): void;
}

/** Called before a split. At a rerun the invoices have numbers: the parts take these, then new ones. */
function expectParts(phase: SchemaPhaseAmo, done: StepCallback): Split {
  const invoices = phase.getToTreatInvoices();
  const numbers = invoices.map((invoice) => invoice.InvoiceNumber).filter((number) => number > 0);
  const undoSplits = invoices.map(noteLines);
  const undo = () => {
    for (const undoSplit of undoSplits) undoSplit();
  };

  const takeParts = (parts: readonly Invoice[]) => {
    const accept = () => {
      phase.updateInvoicesList(parts);
      done(Success);
    };
    if (!phase.isRerun || parts.length <= invoices.length) return accept();
    getNextInvoiceIndex(
      parts.length - numbers.length,
      phase._guarded((firstReserved) => {
        giveNumbers(parts, numbers, firstReserved);
        accept();
      }),
      phase._guarded((result) => {
        undo();
        result.showError(() => done(Stopped));
      }),
    );
  };
  return { takeParts, undo };
}

function giveNumbers(parts: readonly Invoice[], held: readonly number[], firstReserved: number): void {
  let reserved = firstReserved;
  for (const [i, part] of parts.entries()) {
    part.InvoiceNumber = held[i] ?? reserved;
    if (i >= held.length) reserved = getNextInvoiceNumber(reserved);
  }
}

/** Gives the function that hands the invoice its present lines back. */
function noteLines(invoice: Invoice): () => void {
  const lines = [...invoice.InvoiceItems];
  const positions = lines.map(({ LineNumber, MainLineNumber }) => ({ LineNumber, MainLineNumber }));
  return () => {
    for (const [i, line] of lines.entries()) Object.assign(line, positions[i]);
    invoice.takeInvoiceItems(lines);
    invoice.updatePeriod();
    invoice.updateTotals();
    invoice.updateExemptionCode();
  };
}
