import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { required } from "../../../foundation/objects/required.js";
import { PrescriptionInvoiceStepUiJumper } from "../jumpers/PrescriptionInvoiceStepUiJumper.js";
import { EditFreeCareInfosModel } from "./EditFreeCareInfosModel.js";

/** The step in which the amount of free medical care (SMG) is entered: after the care type, or with the AMO data. */
export class InvoiceStepEditFreeCareInfos extends PrescriptionInvoiceStepUiJumper<EditFreeCareInfosModel> {
  constructor(private readonly onAmoSupport: boolean) {
    super();
  }

  getStep(): InvoiceStep {
    return this.onAmoSupport ? InvoiceStep.EditSmgSupporting : InvoiceStep.EditFreeCareInfos;
  }

  _getModel(): EditFreeCareInfosModel {
    const { currentTreatment, invoiceStepMode } = this._invoiceStepContext;
    return new EditFreeCareInfosModel(required(currentTreatment, "AmoSupport"), invoiceStepMode, currentTreatment);
  }
}
