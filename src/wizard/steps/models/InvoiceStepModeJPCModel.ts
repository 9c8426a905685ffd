import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { PageControllerModel } from "../../../services/pageControllers/PageControllerModel.js";

/** Base of the models of the wizard's steps. */
export class InvoiceStepModeJPCModel extends PageControllerModel {
  constructor(public invoiceStepMode: InvoiceStepMode) {
    super();
  }
}
