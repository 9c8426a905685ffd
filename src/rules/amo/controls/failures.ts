import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { build } from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";

/** A problem of the invoice as a whole, which the user corrects in its prescription. */
export const prescriptionFailure = (
  invoice: Invoice,
  ruleName: string | null,
  message: string,
): CdcSvRulePrescriptionException => build(CdcSvRulePrescriptionException, invoice, null, ruleName, message);
