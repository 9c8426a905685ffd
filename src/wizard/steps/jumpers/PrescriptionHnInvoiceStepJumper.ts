/*
 * Decides from the current treatment's secure type whether a step is shown; a step without a
 * screen hands its model on unchanged.
 */
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { PrescriptionInvoiceStepJumper } from "./PrescriptionInvoiceStepJumper.js";

/** A prescription step that has no screen for care outside the nomenclature. */
export abstract class PrescriptionHnInvoiceStepJumper<
  Model extends object = object,
> extends PrescriptionInvoiceStepJumper<Model> {
  isHadSecureType(): boolean {
    return SecureTypeHelper.isHadSecureType(this._invoiceStepContext.currentTreatment.SecureType);
  }

  isUiJumper(): boolean {
    return !SecureTypeHelper.isHnSecureType(this._invoiceStepContext.currentTreatment.SecureType);
  }

  /**
   * Asks the most derived isUiJumper, so a subclass that drops its screen in more cases passes
   * here too. With a screen, the inherited method throws.
   */
  override initContextNoUi(model: Model, callback: (model: Model) => void): void {
    if (this.isUiJumper()) super.initContextNoUi(model, callback);
    else callback(model);
  }
}
