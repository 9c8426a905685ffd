import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { InvoiceStepModeHelper } from "../../../codes/prescriptions/InvoiceStepMode.js";
import type { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { PrescriptionValidationInputsModeHelper } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";

/** A support's validator for a run of the wizard. Its messages only name the prescription on the way to an invoice. */
export function validatorFor<Validator>(
  Class: new (mode: PrescriptionValidationInputsMode, allowPrescriptionInfos: boolean) => Validator,
  stepMode: InvoiceStepMode,
): Validator {
  const mode = InvoiceStepModeHelper.toPrescriptionValidationInputsMode(stepMode);
  return new Class(mode, PrescriptionValidationInputsModeHelper.isForInvoicingLike(mode));
}
