import { PrescriptionHnInvoiceStepJumper } from "./PrescriptionHnInvoiceStepJumper.js";

/** A step about the insurers. It has no screen either where a home-care service (HAD, SSIAD) pays. */
export abstract class PrescriptionHadInvoiceStepJumper<
  Model extends object = object,
> extends PrescriptionHnInvoiceStepJumper<Model> {
  override isUiJumper(): boolean {
    return super.isUiJumper() && !this.isHadSecureType();
  }
}
