/*
 * Gives the models that choose a complementary their inputs validator, which validatorFor supplies
 * for the step mode of the model that asks for it.
 */
import { AmcSupportInputsValidator } from "../../validation/coverage/AmcSupportInputsValidator.js";
import { validatorFor } from "../amo/validatorFor.js";
import { InvoiceStepModeJPCModel } from "../models/InvoiceStepModeJPCModel.js";

/** Base of the models that choose a complementary insurance. */
export abstract class AmcSupportModelBase extends InvoiceStepModeJPCModel {
  protected _getAmcSupportInputsValidator(): AmcSupportInputsValidator {
    return validatorFor(AmcSupportInputsValidator, this.invoiceStepMode);
  }
}
