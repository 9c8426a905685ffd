import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { InvoiceStepModeJPCModel } from "./InvoiceStepModeJPCModel.js";

/** A step's model that works on the state of the run. */
export class InvoiceStepContextJPCModel extends InvoiceStepModeJPCModel {
  constructor(public context: InvoiceStepContext) {
    super(context.invoiceStepMode);
  }
}
