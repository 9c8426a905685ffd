import { InvoicingInvoiceStepJumper } from "./InvoicingInvoiceStepJumper.js";

/** A screen of invoices, which mass invoicing may pass silently. */
export abstract class InvoicingInvoiceStepUiJumper<
  Model extends object = object,
> extends InvoicingInvoiceStepJumper<Model> {
  override initContextNoUi(model: Model, callback: (model: Model) => void): void {
    callback(model);
  }
}
