import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { initThirdPayingModeToDefault } from "../../routing/thirdPayingDefaults.js";
import { PrescriptionHadInvoiceStepJumper } from "../jumpers/PrescriptionHadInvoiceStepJumper.js";
import { EditThirdPayingModeJPCModel } from "./EditThirdPayingModeJPCModel.js";

/** The step in which the third paying is chosen. A phone shows no view for it, and only validates it in passing. */
export class InvoiceStepEditThirdPayingMode extends PrescriptionHadInvoiceStepJumper<EditThirdPayingModeJPCModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditThirdPayingMode;
  }

  _getModel(): EditThirdPayingModeJPCModel {
    const context = this._invoiceStepContext;
    const prescription = context.currentTreatment;
    if (prescription.AmoPayingThird == null) {
      initThirdPayingModeToDefault(prescription);
    }
    return new EditThirdPayingModeJPCModel(context, prescription);
  }
}
