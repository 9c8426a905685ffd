/*
 * Answers for its subclasses that they belong to invoicing, not to prescription entry.
 */
import { InvoiceStepJumper } from "./InvoiceStepJumper.js";

/** A step of invoicing. */
export abstract class InvoicingInvoiceStepJumper<Model extends object = object> extends InvoiceStepJumper<Model> {
  /**
   * Through isEndedByHost, this answer makes the step's validation run inside whileEditing.
   */
  isPrescriptionJumper(): boolean {
    return false;
  }
}
