/*
 * Runs each invoice's merged complementary through the engine's validator and lets the invoice
 * pass if no problem is found. Otherwise the validator's own message is shown, completed with the
 * invoice number, and the invoice fails once the box is closed.
 */
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { InvoiceActionProcessor, type SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { engine } from "../../../shared.js";

/** Refuses a complementary that contradicts the beneficiary's AMO service, and the complementary AME. */
export class InvoiceAmcSupportChecker extends InvoiceActionProcessor {
  protected _getProcessMessage(): string {
    return "Vérification des données de la complémentaire...";
  }

  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    const problem = findProblem(invoice);
    if (problem) this.showInvalidMessageBox(invoice, callback, problem);
    else callback(true);
  }

  /** The invoice fails whatever the answer. */
  showInvalidMessageBox(invoice: Invoice, callback: SuccessCallback, result: InputsValidationResult): void {
    const box = result.invalidMsgBoxInfo;
    // The text is added to the result's own box, so showing the same result twice would repeat the
    // sentence. A result without box information is shown as it is.
    if (box) box.message += `\n\nLe problème est survenu <strong>sur la facture n° ${invoice.InvoiceNumber}</strong>.`;
    result.showInvalidMsgBox(() => callback(false));
  }
}

function findProblem(invoice: Invoice): InputsValidationResult | null {
  const support = invoice.getMergedAmcSupport();
  if (!support) return null;
  const validator = new engine.AmcSupportInputsValidator(PrescriptionValidationInputsMode.forInvoicing, true);
  const consistency = validator.validateSpecificityInfosConsistency(support, invoice);
  // The AME test runs once the data are consistent, so the user sees one problem at a time. An
  // invoice without a complementary has nothing to validate.
  const result = consistency.success ? validator.validateNoAMEComplementaryPresent(support) : consistency;
  return result.success ? null : result;
}
