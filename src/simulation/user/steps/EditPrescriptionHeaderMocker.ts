/*
 * Writes the prescription's header straight into the prescription, without the reactions that
 * entering a field would set off, and reports success at once. Null options keep the header that
 * the step already has.
 */
import type { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import type { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import type { EditTrtPrescriptionHeaderModel } from "../../../wizard/steps/header/EditTrtPrescriptionHeaderModel.js";
import { enterSilently } from "../enter.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

interface Options {
  type?: ePrescriptionType;
  prescriptionDate?: Date | null;
  prescriber?: Prescriber | null;
  isolatedCares?: boolean | null;
  preventionFlag?: boolean;
  preventionQualifier?: string | null;
}

export class EditPrescriptionHeaderMocker extends StepMockerBaseG<EditTrtPrescriptionHeaderModel, Options | null> {
  getStep(): InvoiceStep {
    return InvoiceStep.EditPrescriptionHeader;
  }

  updateModel({ prescription }: EditTrtPrescriptionHeaderModel, report: UpdateCallback): void {
    const { options } = this;
    if (options) {
      // Once there are options, those left out overwrite too: without `type`, the prescription's
      // `Type` becomes undefined. The prescriber's id is the exception. It is written only
      // together with a prescriber, taken from that record so that the two agree, and otherwise it
      // isn't touched.
      enterSilently(prescription, {
        Type: options.type,
        PrescriptionDate: options.prescriptionDate,
        Prescriber: options.prescriber,
        ...(options.prescriber && { PrescriberId: options.prescriber.Id }),
        IsolatedCare: options.isolatedCares,
        PreventionFlag: options.preventionFlag,
        PreventionQualifier: options.preventionQualifier,
      });
    }
    report(null);
  }
}
