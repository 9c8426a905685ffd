/*
 * Walks through the diagnoses that an STS answer left on an invoice and asks the user to settle
 * those that need a decision. The invoice's own diagnosis comes first, then each line in turn, and
 * the first false ends the run. Amount questions and formula choices work directly on the invoice
 * and its lines, so later steps see what earlier ones changed.
 */
import type { StsCallManagerMode } from "../../../codes/amcPhase/StsCallManagerMode.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import { runInTurn, type Task } from "../../../invoicing/processing/runInTurn.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { askWhichAmount, isAboutAmount } from "./amountQuestions.js";
import { StsDiagnosisInfos } from "./StsDiagnosisInfos.js";
import { StsFormulaRemedy } from "./StsFormulaRemedy.js";

const { Yes, No } = DialogResult;

/**
 * Puts to the user what the STS objected: which of two amounts stands, or which formula they are to price with.
 * False means that the user stopped; what was settled until then stays.
 */
export class StsDiagnosisManager {
  constructor(
    private readonly invoiceContext: InvoiceContext,
    private readonly mode: StsCallManagerMode,
  ) {}

  manageInvoiceAndInvoiceItemsDiagnosis(invoice: Invoice, callback: SuccessCallback): void {
    // The invoice goes first because a formula chosen for it applies to all acts and can settle
    // their diagnoses before the lines are looked at.
    runInTurn(
      [(done) => this.manageInvoiceDiagnosis(invoice, done), (done) => this.manageInvoiceItemsDiagnosis(invoice, done)],
      callback,
    );
  }

  /** Amounts are only questioned on the lines. */
  manageInvoiceDiagnosis(invoice: Invoice, callback: SuccessCallback): void {
    // A diagnosis below the blocking level asks for no decision here and counts as settled.
    if (invoice.stsDiag?.isBlockingLevel()) this.offerFormulas(invoice, null, callback);
    else callback(true);
  }

  manageInvoiceItemsDiagnosis(invoice: Invoice, callback: SuccessCallback): void {
    // Each task reads its line's diagnosis only when its turn comes. A formula chosen for all acts
    // at the first line can thus spare the later lines their question.
    const manage =
      (line: InvoiceItem): Task =>
      (done) =>
        this.manageInvoiceItemDiagnosis(invoice, line, done);
    runInTurn(Array.from(invoice.InvoiceItems, manage), callback);
  }

  manageInvoiceItemDiagnosis(invoice: Invoice, line: InvoiceItem, callback: SuccessCallback): void {
    guarded(callback, [false], (done, resume) => {
      // With 2U0109 and then 1U0305, position 0 asks nothing and is passed over, and position 1 is
      // asked about. Once answered, that group is gone, position 1 is empty and the line is done.
      const walkFrom = (position: number): void => {
        // Read afresh at each step, since an answer changes the list. A line without a diagnosis
        // has no group at position 0 and succeeds at once.
        const group = line.stsDiag?.groups3750[position];
        // An answered group goes, and the next one moves up into its place.
        const goOn = (isAnswered: boolean) => (isAnswered ? walkFrom(position) : done(false));
        if (!group) done(true);
        else if (isAboutAmount(group)) askWhichAmount(group, invoice, line, resume, goOn);
        else if (line.stsDiag?.isBlockingLevel()) this.offerFormulas(invoice, line, done);
        else walkFrom(position + 1);
      };
      walkFrom(0);
    });
  }

  /** Where every line is blocked, one formula for all is proposed first. */
  private offerFormulas(invoice: Invoice, line: InvoiceItem | null, callback: SuccessCallback): void {
    guarded(callback, [false], (done, resume) => {
      // Tied to the line even when the question is about all acts, so the user reads the diagnosis
      // of the line that raised it.
      const infos = new StsDiagnosisInfos(invoice, line);
      // A null target means all acts; the remedy gets the same target as the question names.
      const offerFor = (target: InvoiceItem | null, onDeclined: () => void) =>
        ask(formulaQuestion(infos, target ? "cet acte" : "tous les actes de la facture"), resume, {
          [Yes]: () => new StsFormulaRemedy(this.invoiceContext, this.mode, invoice).select(target, done),
          [No]: onDeclined,
        });
      // Declining this offer ends with false, as a blocked line can't go on without a formula.
      const offer = () => offerFor(line, () => done(false));
      // If the proposal for all acts is declined, the offer for this line alone follows, and only
      // a second No stops the run.
      if (line && invoice.isBlockingStsDiagnosisOnAllInvoiceItems()) offerFor(null, offer);
      else offer();
    });
  }
}

const formulaQuestion = (infos: StsDiagnosisInfos, scope: string): MessageBoxInfo =>
  new MessageBoxInfo(
    `${infos.getMessageInfosTextAndSolution()}\n\nDésirez-vous sélectionner une formule de calcul pour ${scope} ?`,
    infos.getMessageInfosTitle(),
    MessageBoxButtons.YesNo,
    MessageBoxIcon.Warning,
  );
