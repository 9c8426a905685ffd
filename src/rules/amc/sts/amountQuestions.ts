/*
 * Settles the diagnoses where the STS and the user disagree about the AMC amount of a line. A
 * table gives each such error code its wording and what "Yes" and "No" do. The same table decides
 * whether a diagnosis belongs here at all, which callers can test before they ask. The answer
 * changes the invoice, then the diagnosis is removed and the callback told.
 */
import { StsErrorCode } from "../../../codes/amcPhase/StsErrorCode.js";
import { type Cases, chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { Resume } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { toFloat } from "../../../foundation/texts/conversions.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { Group3750 } from "../../../records/groups/sts/Group3750.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

const { Yes, No, Cancel } = DialogResult;

/**
 * Both choices share this shape, so that a row of the table can give either of them to either
 * button.
 */
type Choice = (invoice: Invoice, line: InvoiceItem) => void;
type Wording = (group: Group3750, invoice: Invoice, line: InvoiceItem) => string;

const takeComputed: Choice = (invoice, line) => invoice.removeAmcAmount(line, true);
/** The pricing that was just made holds. */
const keepEntered: Choice = (invoice, line) => invoice.removeAmcFormula(line, false);

const offerComputed: Wording = (group, _invoice, line) =>
  `${group.getStsDiagMessageInfosText()}\n\nDésirez-vous plutôt appliquer le montant qui sera calculé par le STS au lieu du montant saisi de ${line.TotalAmc.toFixed(2)} € ?`;

/**
 * The question is bound when the table is built, the rest when the box is shown. The three parts
 * are separated by blank lines.
 */
const compareThenAsk =
  (question: string): Wording =>
  (group, invoice, line) =>
    [escapeText(group.getStsDiagMessageInfosTitle(invoice, line)), compare(group, line), question].join("\n\n");

/**
 * "Yes" agrees with the question as it is worded. The last row asks about the entered amount, so
 * its two choices are swapped against the rows above.
 */
const questions: Cases<StsErrorCode, readonly [wording: Wording, yes: Choice, no: Choice]> = {
  [StsErrorCode.AmcAmountKept]: [offerComputed, takeComputed, keepEntered],
  [StsErrorCode.StsFormulaIgnored]: [
    compareThenAsk("Désirez-vous appliquer le montant calculé ?"),
    takeComputed,
    keepEntered,
  ],
  [StsErrorCode.AmcAmountIgnored]: [
    compareThenAsk("Désirez-vous appliquer le montant saisi ?"),
    keepEntered,
    takeComputed,
  ],
};

const questionOf = chooseBy("svEnums.StsErrorCode", questions);

/**
 * The keys of the table are the test, so a code that gets a row is recognised without a change
 * here.
 */
export const isAboutAmount = (group: Group3750): boolean => group.getStsDiagErrorCode() in questions;

/** Asks which of a line's two amounts stands, the entered or the computed one. An answer settles the diagnosis. */
export function askWhichAmount(
  group: Group3750,
  invoice: Invoice,
  line: InvoiceItem,
  resume: Resume,
  callback: (isAnswered: boolean) => void,
): void {
  const [wording, yes, no] = questionOf(group.getStsDiagErrorCode());
  const title = "Montant calculé par le STS différent";
  const box = new MessageBoxInfo(
    wording(group, invoice, line),
    title,
    MessageBoxButtons.YesNoCancel,
    MessageBoxIcon.Warning,
  );
  // The diagnosis goes only after the choice was carried out. "Cancel" doesn't come through here:
  // it leaves amounts and diagnosis as they were.
  const settle = (choice: Choice) => {
    choice(invoice, line);
    invoice.removeStsDiag(line, group.getStsDiagCode());
    callback(true);
  };
  ask(box, resume, { [Yes]: () => settle(yes), [No]: () => settle(no), [Cancel]: () => callback(false) });
}

/** The STS only give their amount within their message, behind its one colon. */
function compare(group: Group3750, { TotalAmc: entered }: InvoiceItem): string {
  // "Montant : 12,50" gives one amount and no others. A text without a colon leaves the amount
  // undefined, and a second colon fills the others.
  const [, amount, ...others] = group.getStsDiagMessage().split(":");
  // Without exactly one colon the amount can't be told apart, so the message is shown as it came
  // instead of a comparison.
  if (amount === undefined || others.length) return group.getStsDiagMessageInfosText();
  // The decimal comma becomes a point before the conversion: "12,50" is read as 12.5 and shown as
  // 12.50.
  const computed = toFloat(amount.replace(",", "."));
  return (
    `Le service de tarification spécifique (STS) a calculé une part complémentaire ${computed > entered ? "supérieure" : "inférieure"} à celle qui a été saisie.` +
    `\n\n- montant calculé : ${computed.toFixed(2)}\n- montant saisi : ${entered.toFixed(2)}`
  );
}
