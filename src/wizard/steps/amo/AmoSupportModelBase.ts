import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { AmoSupportInputsValidator } from "../../validation/coverage/AmoSupportInputsValidator.js";
import { InvoiceStepModeJPCModel } from "../models/InvoiceStepModeJPCModel.js";
import { validatorFor } from "./validatorFor.js";

/** Base of the models that edit a part of an AMO support, which only a valid entry is written to. */
export abstract class AmoSupportModelBase extends InvoiceStepModeJPCModel {
  constructor(
    protected readonly _amoSupport: AmoSupport,
    invoiceStepMode: InvoiceStepMode,
  ) {
    super(invoiceStepMode);
  }

  protected _getAmoSupportInputsValidator(): AmoSupportInputsValidator {
    return validatorFor(AmoSupportInputsValidator, this.invoiceStepMode);
  }
}
