import { InvoiceStepJumper } from "./InvoiceStepJumper.js";

/** A step of the entry of a prescription. */
export abstract class PrescriptionInvoiceStepJumper<Model extends object = object> extends InvoiceStepJumper<Model> {
  isPrescriptionJumper(): boolean {
    return true;
  }
}
