/*
 * Places the entry of a prescription's head in the chain of invoicing steps: it answers with its
 * step code and builds a new header model from the shared step context and that context's current
 * treatment.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { PrescriptionHnInvoiceStepJumper } from "../jumpers/PrescriptionHnInvoiceStepJumper.js";
import { EditTrtPrescriptionHeaderModel } from "./EditTrtPrescriptionHeaderModel.js";

/** The step in which the head of the prescription is entered. */
export class InvoiceStepEditTrtPrescriptionHeader extends PrescriptionHnInvoiceStepJumper<EditTrtPrescriptionHeaderModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditPrescriptionHeader;
  }

  _getModel(): EditTrtPrescriptionHeaderModel {
    return new EditTrtPrescriptionHeaderModel(this._invoiceStepContext, this._invoiceStepContext.currentTreatment);
  }
}
