/*
 * Gives the wizard its care type step, with a new model for each _getModel call, built on the
 * context and its current prescription; the rest of the step's behaviour comes from the base
 * class.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { PrescriptionHadInvoiceStepJumper } from "../jumpers/PrescriptionHadInvoiceStepJumper.js";
import { EditAmoSupportedCareTypeJPCModel } from "./EditAmoSupportedCareTypeJPCModel.js";

/** The step in which the risk and its particularity are chosen. */
export class InvoiceStepEditAmoSupportedCareType extends PrescriptionHadInvoiceStepJumper<EditAmoSupportedCareTypeJPCModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditAmoSupportedCareType;
  }

  _getModel(): EditAmoSupportedCareTypeJPCModel {
    return new EditAmoSupportedCareTypeJPCModel(this._invoiceStepContext, this._invoiceStepContext.currentTreatment);
  }
}
