/*
 * Creates a new treatment for the current prescription, shows it in a model of its own, and stores
 * it once the screen lets the user go on. The model holds the treatment in the meantime; the
 * wrapped `next` then puts it into the prescription's `Treatments`.
 */
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { PrescriptionInvoiceStepUiJumper } from "../jumpers/PrescriptionInvoiceStepUiJumper.js";
import { TreatmentJPCModel } from "./TreatmentJPCModel.js";

/** The step in which one new treatment is entered. */
export class InvoiceStepEditTreatment extends PrescriptionInvoiceStepUiJumper<TreatmentJPCModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditTreatment;
  }

  _getModel(): TreatmentJPCModel {
    const context = this._invoiceStepContext;
    const prescription = context.currentTreatment;
    const treatment = TreatmentJPCModel.buildNewTreatment(
      prescription,
      context.treatmentEditingContext?.hpExecutes ?? [],
    );
    return new TreatmentJPCModel(context, prescription, treatment, PageControllerMode.Unknown);
  }

  override _showUi(next: () => void, model: TreatmentJPCModel): void {
    super._showUi(() => {
      const { Treatments } = this._invoiceStepContext.currentTreatment;
      // The user may come back to this screen, which keeps its treatment.
      if (!Treatments.includes(model.treatment)) Treatments.push(model.treatment);
      // Comes after the push, so that the step that follows already finds the treatment in the
      // prescription.
      next();
    }, model);
  }
}
