import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";

/** The AMO phase catches the failure and shows it, so this must run within the phase's call and never after an answer. */
export function stopInvoicing(invoice: Invoice | null, problem: { message: string; title?: string }): never {
  throw new CdcSvRuleException(invoice, null, problem.title, problem.message);
}
