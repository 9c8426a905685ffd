/*
 * Translates the name of a view into the wizard step that shows it, and so also serves to refuse a
 * jump to a view that isn't listed.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";

/**
 * Several views may share a step: the three care type views lead to one, and so do editing and
 * creating a treatment.
 */
const steps = new Map<unknown, InvoiceStep>([
  ["PW_EditPrescriptionHeader", InvoiceStep.EditPrescriptionHeader],
  ["PW_SelectAmoDataToEdit", InvoiceStep.SelectAmoDatasToEdit],
  ["PW_SelectAmcSupportAction", InvoiceStep.SelectAmcSupportAction],
  ["PW_EditAmoSupportedCareType_SpecificMaternity", InvoiceStep.EditAmoSupportedCareType],
  ["PW_EditAmoSupportedCareType_SpecificAld", InvoiceStep.EditAmoSupportedCareType],
  ["PW_EditAmoSupportedCareType", InvoiceStep.EditAmoSupportedCareType],
  ["PW_EditWorkAccidentInfos", InvoiceStep.EditWorkAccidentInfos],
  ["PW_EditFreeCareInfos", InvoiceStep.EditFreeCareInfos],
  ["PW_EditTreatment", InvoiceStep.EditTreatmentList],
  ["PW_CreateTreatment", InvoiceStep.EditTreatmentList],
  ["PW_EditTreatmentAgreement", InvoiceStep.EditTreatmentAgreement],
]);

/** The step of a view to which the host can jump. */
export function toStep(view: string | undefined): InvoiceStep {
  const step = steps.get(view);
  // Compared with undefined, so that a step whose value is falsy still counts as found.
  if (step === undefined) throw new ArgumentException(`Impossible de convertire la valeur ${view} en step`);
  return step;
}
