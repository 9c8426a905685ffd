import * as Dates from "../../foundation/dates/Dates.js";
import { formatDate } from "../../foundation/dates/formatDate.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import type { Invoice } from "../invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../invoices/line/InvoiceItem.js";
import { CdcSvRuleException } from "./CdcSvRuleException.js";
import type { CdcSvRuleExceptionInfo } from "./CdcSvRuleExceptionInfoBuilder.js";

type Texts =
  | [message: string]
  | [
      ruleName: string | null,
      message: string,
      question?: string | null,
      action?: ((failure: CdcSvRuleException) => void) | null,
    ];

/** A failure for the caller to throw. With an action, the rule loop runs that in place of showing the problem. */
export function build<T extends CdcSvRuleException>(
  Kind: new (...parts: ConstructorParameters<typeof CdcSvRuleException>) => T,
  invoice: Invoice | null | undefined,
  invoiceItem: InvoiceItem | null | undefined,
  ...texts: Texts
): T {
  const [ruleName, message, question, action] = texts.length === 1 ? [null, texts[0]] : texts;
  const failure = new Kind(invoice, invoiceItem, ruleName, message);
  failure.question = question ?? null;
  failure.actionfn = action ?? null;
  return failure;
}

export const buildFromInfo = ({ Title, Message }: CdcSvRuleExceptionInfo): CdcSvRuleException =>
  new CdcSvRuleException(null, null, Title, Message);

/** A paragraph to append to a message. It ends with a full stop, which a caller may drop to say more. */
export function getPrescriptionSummaryMessage(invoice: Invoice | null | undefined): string {
  const date = invoice?.PrescriptionDate;
  const facts = [
    ["du", Dates.isNullOrEmpty(date) ? "" : formatDate(date, "dd/MM/yyyy")],
    ["établie par", invoice?.Prescriber?.getFullName()],
    ["pour", invoice?.Patient?.getFullName()],
  ].flatMap(([words, fact]) => (fact ? [`${words} <strong>${escapeText(fact)}</strong>`] : []));
  return `<br/><br/>Prescription ${facts.join(" ") || "en cours de facturation"}.`;
}
