/*
 * Adds a memory of answers to the processing of invoices. A subclass hands a case and its subject
 * to _processCase, which passes on any earlier answer so that the checker can skip the box.
 */
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import type { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { InvoiceActionProcessor } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import { type ADRiCase, ADRiValidatingCaseChecker, type AnswerCallback } from "./ADRiValidatingCaseChecker.js";

/** A check of rights that asks each question once: the answer serves the following invoices, of whichever patient. */
export abstract class PrescriptionOrInvoiceADRiActionProcessor extends InvoiceActionProcessor {
  /**
   * Keyed by the case object itself, so a case must be one shared constant: rebuilt for each
   * invoice, it would ask again.
   */
  private readonly answers = new Map<object, DialogResult>();

  constructor(readonly invoiceStepMode: InvoiceStepMode | undefined) {
    super();
  }

  protected _processCase<Subject>(adriCase: ADRiCase<Subject>, subject: Subject, callback: AnswerCallback): void {
    const checker = new ADRiValidatingCaseChecker(adriCase, subject);
    checker.processCase(this.answers.get(adriCase) ?? null, this._resume, (success, answer) => {
      // Cancel isn't remembered, so the question can come back.
      if (success) this.answers.set(adriCase, answer);
      callback(success, answer);
    });
  }
}
