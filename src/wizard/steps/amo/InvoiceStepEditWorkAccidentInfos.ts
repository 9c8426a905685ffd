/*
 * Ties the work accident step to its model. Each call of _getModel reads the prescription into a
 * new model, so entries that were never validated stay behind with the old one.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { PrescriptionInvoiceStepUiJumper } from "../jumpers/PrescriptionInvoiceStepUiJumper.js";
import { EditWorkAccidentInfosJPCModel } from "./EditWorkAccidentInfosJPCModel.js";

/** The step in which a work accident is described. */
export class InvoiceStepEditWorkAccidentInfos extends PrescriptionInvoiceStepUiJumper<EditWorkAccidentInfosJPCModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditWorkAccidentInfos;
  }

  _getModel(): EditWorkAccidentInfosJPCModel {
    return new EditWorkAccidentInfosJPCModel(this._invoiceStepContext);
  }
}
