import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { PrescriptionInvoiceStepUiJumper } from "../jumpers/PrescriptionInvoiceStepUiJumper.js";
import { TreatmentCareAgreementModel } from "./TreatmentCareAgreementModel.js";

/** The step in which the requests for a prior agreement and their answers are recorded. */
export class InvoiceStepEditTrtTreatmentAgreement extends PrescriptionInvoiceStepUiJumper<TreatmentCareAgreementModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditTreatmentAgreement;
  }

  _getModel(): TreatmentCareAgreementModel {
    return new TreatmentCareAgreementModel(this._invoiceStepContext);
  }
}
