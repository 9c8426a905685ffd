import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { PrescriptionHadInvoiceStepJumper } from "../jumpers/PrescriptionHadInvoiceStepJumper.js";
import { SelectAmoDatasToEditJPCModel } from "./SelectAmoDatasToEditJPCModel.js";

/** The step in which the mandatory rights are completed. */
export class InvoiceStepSelectAmoDatasToEdit extends PrescriptionHadInvoiceStepJumper<SelectAmoDatasToEditJPCModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.SelectAmoDatasToEdit;
  }

  /** The prescription keeps the model from one visit to the next; a copy of it, or another run, gets its own. */
  _getModel(): SelectAmoDatasToEditJPCModel {
    const context = this._invoiceStepContext;
    const prescription = context.currentTreatment;
    const kept = prescription.amoDatasToEdit;
    const isOwn =
      kept instanceof SelectAmoDatasToEditJPCModel && kept.prescription === prescription && kept.context === context;
    const model = isOwn ? kept : new SelectAmoDatasToEditJPCModel(context, prescription);
    prescription.amoDatasToEdit = model;
    model.updateItemsToEdit();
    return model;
  }
}
