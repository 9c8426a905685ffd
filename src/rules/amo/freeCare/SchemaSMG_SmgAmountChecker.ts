/*
 * Compares an invoice's totals with the amount agreed for free care, first the AMO part and then
 * the fees. Too high an AMO part is a plain failure, whereas too high fees become a question whose
 * answer is saved in the step and used for later invoices. Both go through the same search, which
 * takes a Limit to know which amounts to read and how to word the message. Amounts are compared in
 * whole cents, and the message names the line at which the agreed amount runs out.
 */
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { defaultHourFormat } from "../../../foundation/objects/Values.js";
import { toCents } from "../../../foundation/texts/amounts.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import { SchemaSmgStep } from "./SchemaSmgStep.js";

const { RetryThisInvoice, Stopped, Cancelled } = CdcSvRuleApplyResult;

/**
 * The key under which the answer about the fees is saved and read back.
 */
const totalAmountOverflowVersusSmgAmount = 1;

/** One of the two totals that the agreed amount limits, and the words for its overflow. */
interface Limit {
  readonly total: "TotalAmoMax" | "TotalAmount";
  readonly lineAmount: "TotalAmo" | "TotalAmount";
  readonly title: string;
  readonly ofTotal: string;
  readonly label: string;
  readonly ending: string;
}

const amoLimit: Limit = {
  total: "TotalAmoMax",
  lineAmount: "TotalAmo",
  title: "Parts AMO supérieures à la prise en charge SMG",
  ofTotal: "de la part AMO",
  label: "Total Part AMO",
  ending: "<strong>Réduisez le nombre d'actes facturés</strong>.",
};

/**
 * The line feed at the start of the ending sets the warning apart with a blank line.
 */
const feesLimit: Limit = {
  total: "TotalAmount",
  lineAmount: "TotalAmount",
  title: "Honoraires supérieurs à la prise en charge SMG",
  ofTotal: "des honoraires",
  label: "Total des honoraires",
  ending: "\n<strong>Ce dépassement sera à la charge du patient.</strong>",
};

/** The AMO part may never pass the agreed amount. The fees may, where the user agrees that the patient pays the rest. */
export class SchemaSMG_SmgAmountChecker extends SchemaSmgStep {
  override _applyRulesOnInvoice(): void {
    const invoice = this._currentInvoice;
    if (!this._isSmgInvoiceToTreat(invoice)) return;

    // This must come before the fees: a saved Yes ends the method early and would otherwise let an
    // excessive AMO part through.
    const problem = findOverflow(invoice, amoLimit);
    if (problem) {
      problem.needPrescriptionEdition = true;
      throw problem;
    }
    // Only Yes skips the check. After a saved No the failure is built and thrown again, and its
    // callback replays the refusal without a dialog.
    if (this._getQuestionResult(totalAmountOverflowVersusSmgAmount) === DialogResult.Yes) return;
    const question = findOverflow(invoice, feesLimit);
    if (!question) return;
    question.actionfn = (failure) => this.askToAcceptFees(failure);
    throw question;
  }

  private askToAcceptFees(failure: CdcSvRuleException): void {
    const applyAnswer = (answer: DialogResult) => {
      const isDecided = answer === DialogResult.Yes || answer === DialogResult.No;
      // Cancel isn't saved, so the next run asks again.
      if (isDecided) this._saveQuestionResult(totalAmountOverflowVersusSmgAmount, answer);
      const refusal = isDecided ? Stopped : Cancelled;
      // After Yes the invoice is retried and passes at the saved answer. No gives Stopped and
      // Cancel gives Cancelled.
      this._ManageCdcSvRuleApplyResult(answer === DialogResult.Yes ? RetryThisInvoice : refusal, failure);
    };
    // The answer may date from an earlier invoice or run. The dialog opens only when there is
    // none, with its third button, Cancel, as the default.
    const saved = this._getQuestionResult(totalAmountOverflowVersusSmgAmount);
    if (saved !== null) applyAnswer(saved);
    else failure.showQuestion(MessageBoxButtons.YesNoCancel, MessageBoxDefaultButton.Button3, applyAnswer);
  }
}

/** Counted in euros, a remainder drifts just below the amount of a line that fits exactly. */
const toEurosText = (cents: number) => `${(cents / 100).toFixed(2)} €`;

function findOverflow(invoice: Invoice, limit: Limit): CdcSvRuleException | null {
  // Whole cents make the comparison exact. With fees of 17.60 and 15 agreed, 1760 against 1500
  // gives an overflow of 260, shown as 2.60 €.
  const [total, agreed] = [toCents(invoice[limit.total]), toCents(invoice.SmgAmount)];
  if (total <= agreed) return null;
  const line = findOverflowLine(invoice, limit);
  const act = `n° ${line.LineNumber} <strong>${escapeText(line.toCotationDescription())}</strong>`;
  const time = `${Dates.getDefaultDateText(line.RdvDate)} à ${formatDate(line.RdvDate, defaultHourFormat)}`;
  const lines = [
    `Le montant total ${limit.ofTotal} est supérieur au montant accordé par la prise en charge pour les Soins Médicaux Gratuits (SMG) : `,
    "",
    `- ${limit.label} : ${toEurosText(total)}`,
    `- Prise en charge SMG : ${toEurosText(agreed)}`,
    `- <strong>Montant du dépassement : ${toEurosText(total - agreed)}</strong>`,
    "",
    `Le dépassement survient à partir de l'acte ${act} exécuté le ${time}.`,
    limit.ending,
  ];
  return new CdcSvRuleException(invoice, line, limit.title, lines.join("\n"));
}

function findOverflowLine(invoice: Invoice, { lineAmount }: Limit): InvoiceItem {
  // Takes the lines in their order in the invoice and returns the first that brings the remainder
  // below zero. With 1890 agreed and acts of 630, the third leaves 0 and still fits, and the
  // fourth is returned.
  let remainder = toCents(invoice.SmgAmount);
  for (const line of invoice.InvoiceItems) {
    remainder -= toCents(line[lineAmount]);
    if (remainder < 0) return line;
  }
  // Reached only when the total passes the agreed amount but the sum of the lines doesn't, so the
  // totals and the lines disagree.
  throw new InvalidOperationException("overflowInvoiceItem == null");
}
