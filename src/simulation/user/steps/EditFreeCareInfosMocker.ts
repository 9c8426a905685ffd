/*
 * Enters the amount of the free care step and its confirmation, then reports success.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import type { EditFreeCareInfosModel } from "../../../wizard/steps/freeCare/EditFreeCareInfosModel.js";
import { enter } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

interface Options {
  smgAmount?: number | null;
  smgAmountZeroConfirmed?: boolean;
}

export class EditFreeCareInfosMocker extends StepMockerBaseG<EditFreeCareInfosModel, Options | null> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditFreeCareInfos;
  }

  updateModel(model: EditFreeCareInfosModel, report: UpdateCallback): void {
    const { options } = this;
    // The amount goes first, so the model has reacted to it before the confirmation is set. An
    // option left out is still entered, as undefined; only null options skip both.
    if (options) enter(model, { SmgAmount: options.smgAmount, smgAmountZeroConfirmed: options.smgAmountZeroConfirmed });
    report(null);
  }
}
