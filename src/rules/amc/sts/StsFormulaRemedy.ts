/*
 * Gets the formulas that the STS offer for an invoice and puts the user's choice on its lines. The
 * offers are fetched first if the buffer holds none, and only then are they read for the choice.
 * One choice settles the whole invoice where a formula is offered for all of it; otherwise the
 * lines are asked about one after another. The per-line tasks share the set of waiting lines, so a
 * formula that is extended from one line spares the later ones their question.
 */
import type { StsCallManagerMode } from "../../../codes/amcPhase/StsCallManagerMode.js";
import type { Resume } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { required } from "../../../foundation/objects/required.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import { runInTurn, type Task } from "../../../invoicing/processing/runInTurn.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { AmcFormulaSelector } from "../pricing/AmcFormulaSelector.js";
import { AmcFormulaSelectorBySts } from "../pricing/AmcFormulaSelectorBySts.js";
import { applyMissingFormula } from "../pricing/applyMissingFormula.js";
import { StsCallManager } from "./StsCallManager.js";
import { findOfferedFormulas } from "./stsBuffer.js";

const { Yes, No, Cancel } = DialogResult;

/** Answers a blocking diagnosis with formulas that the STS offer. An instance serves one selection. */
export class StsFormulaRemedy {
  /** The lines that haven't received a formula yet. */
  private readonly waiting = new Set<InvoiceItem>();

  constructor(
    private readonly invoiceContext: InvoiceContext,
    private readonly mode: StsCallManagerMode,
    private readonly invoice: Invoice,
  ) {}

  /** For one line, or without one for all. */
  select(line: InvoiceItem | null, callback: SuccessCallback): void {
    // The order matters: choosing reads the answer that fetching has left in the buffers.
    runInTurn([(done) => this.fetchOffers(line, done), (done) => this.chooseAmongOffers(line, done)], callback);
  }

  private fetchOffers(line: InvoiceItem | null, callback: SuccessCallback): void {
    // A given line is judged by its own buffer, even if the invoice's buffer already holds
    // formulas.
    const buffer = line ? required(line, "stsBuffer") : required(this.invoice, "stsBuffer");
    // Formulas that are already there spare a second call. Only their presence counts, so an empty
    // list would pass as an answer too.
    if (buffer.getStsAmcFormulas()) callback(true);
    else new StsCallManager(this.mode).getAmcFormulas(this.invoice, line, callback);
  }

  /** Line by line, unless some formula is offered for all of them. */
  private chooseAmongOffers(line: InvoiceItem | null, callback: SuccessCallback): void {
    const { invoice } = this;
    // A given line skips this search and goes to the line-by-line path, even where a formula would
    // suit the whole invoice.
    const forAll = line ? null : findOfferedFormulas(invoice, null);
    if (forAll) {
      new AmcFormulaSelector(this.invoiceContext).selectAmcFormula(invoice, null, forAll, (isSelected, formula) => {
        if (formula) applyMissingFormula(invoice, formula);
        callback(isSelected);
      });
      return;
    }
    // The set must be filled before the tasks are built from it. With a given line it holds just
    // that one, so the choice has no other line to extend to.
    for (const each of line ? [line] : invoice.InvoiceItems) this.waiting.add(each);
    runInTurn(
      Array.from(this.waiting, (each) => this.choiceFor(each)),
      callback,
    );
  }

  private choiceFor(line: InvoiceItem): Task {
    return (done, resume) => {
      if (!this.waiting.has(line)) return done(true);
      const offered = findOfferedFormulas(this.invoice, line);
      if (!offered) return done(false);
      new AmcFormulaSelectorBySts(this.invoiceContext, this.mode).selectAmcFormula(
        this.invoice,
        line,
        offered,
        resume((isSelected, formula) => {
          if (!isSelected || !formula) return done(false);
          // This comes before the extension, because it takes the line out of the waiting set:
          // otherwise the line would count among the others.
          this.apply(formula, line);
          this.extendToOthers(formula, resume, done);
        }),
      );
    };
  }

  /** A formula that was offered for the whole invoice goes to the other lines without a question. */
  private extendToOthers(formula: AmcFormula, resume: Resume, callback: SuccessCallback): void {
    const others = [...this.waiting].filter((line) => line.isAmcFormulaApplicable(formula, this.invoice));
    const extend = () => {
      for (const line of others) this.apply(formula, line);
      callback(true);
    };
    // The question only makes sense with another line to extend to. With none left, extending does
    // nothing but report success.
    if (others.length && formula.isInvoiceItemAmcFormula) {
      // The line that was just answered keeps its formula in all three cases. "No" goes on to the
      // next waiting line, while "Cancel" reports false.
      ask(extensionQuestion(), resume, { [Yes]: extend, [No]: () => callback(true), [Cancel]: () => callback(false) });
    } else extend();
  }

  /**
   * Applying and leaving the set belong together: a line that stayed in it would be asked about
   * again.
   */
  private apply(formula: AmcFormula, line: InvoiceItem): void {
    applyMissingFormula(this.invoice, formula, [line]);
    this.waiting.delete(line);
  }
}

const extensionQuestion = (): MessageBoxInfo =>
  new MessageBoxInfo(
    "Désirez-vous appliquer la formule sur les autres actes de la facture si la formule est applicable ?",
    "Appliquer la formule sur d'autres actes",
    MessageBoxButtons.YesNoCancel,
    MessageBoxIcon.Question,
  );
