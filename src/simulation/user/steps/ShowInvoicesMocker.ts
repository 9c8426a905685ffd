/*
 * Answers the step that shows the invoices by reporting success at once, without reading or
 * changing the model.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

/** Accepts the invoices as they are. */
export class ShowInvoicesMocker extends StepMockerBaseG<object, void> {
  getStep(): InvoiceStep {
    return InvoiceStep.ShowInvoices;
  }

  updateModel(_model: object, report: UpdateCallback): void {
    report(null);
  }
}
