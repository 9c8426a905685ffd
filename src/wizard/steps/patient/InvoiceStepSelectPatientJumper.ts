/*
 * Runs the choice of the patient as a wizard step. If the run holds a beneficiary from the reader,
 * the model is filled from it and validated without a screen; otherwise the user picks. A valid
 * choice is written to the run before the outcome is reported.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { PrescriptionInvoiceStepJumper } from "../jumpers/PrescriptionInvoiceStepJumper.js";
import { ISSelectPatientModel } from "./ISSelectPatientModel.js";

/** The step in which the patient is chosen, unless a portable reader has named them. */
export class InvoiceStepSelectPatientJumper extends PrescriptionInvoiceStepJumper<ISSelectPatientModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.SelectPatient;
  }

  isUiJumper(): boolean {
    return !this._invoiceStepContext.tlaBeneficiaryCache;
  }

  _getModel(): ISSelectPatientModel {
    return new ISSelectPatientModel(this._invoiceStepContext, this._invoiceStepContext.currentTreatment);
  }

  override initContextNoUi(model: ISSelectPatientModel, callback: (model: ISSelectPatientModel) => void): void {
    const beneficiary = this._invoiceStepContext.tlaBeneficiaryCache;
    // The step only runs silently when isUiJumper has found a beneficiary, so this stops a call
    // made outside that path.
    if (!beneficiary) throw new InvalidOperationException("Le contexte TLA n'est pas défini");
    // A beneficiary without a linked patient leaves nobody selected, and the validation that
    // follows then refuses.
    model.setSelectedPatient(beneficiary.linkedPatient && toObservable(beneficiary.linkedPatient));
    callback(model);
  }

  override validateUiInput(model: ISSelectPatientModel, callback: (success: boolean) => void): void {
    super.validateUiInput(model, (isValid) => {
      if (isValid) {
        // Comes before the model is pointed at the current treatment, since this call can replace
        // that treatment.
        this._invoiceStepContext.setPatient(model.getSelectedPatient());
        // Another patient has started another prescription, and the user may come back to this step.
        model.prescription = this._invoiceStepContext.currentTreatment;
      }
      // Reported last, because the callback may show the next step, which works on the run's
      // treatment.
      callback(isValid);
    });
  }
}
