import { PrescriptionInvoiceStepJumper } from "./PrescriptionInvoiceStepJumper.js";

/** A prescription step that always has a screen. */
export abstract class PrescriptionInvoiceStepUiJumper<
  Model extends object = object,
> extends PrescriptionInvoiceStepJumper<Model> {
  isUiJumper(): boolean {
    return true;
  }
}
