import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** What the inputs of a prescription are validated for. */
export enum PrescriptionValidationInputsMode {
  /** Entered without being invoiced at once. */
  forSaving = 1,
  /** Entered to be invoiced at once. */
  forInvoicing = 2,
  /** Invoiced without screens. */
  forSilentInvoicing = 3,
  /** The current step of the wizard. */
  stepValidation = 4,
  /** The form of a record. */
  editingValidation = 5,
  /** Corrected to prepare its invoicing. */
  forInvoicingOnlyValidation = 6,
}

const { forInvoicing, forInvoicingOnlyValidation } = PrescriptionValidationInputsMode;

export const PrescriptionValidationInputsModeHelper = {
  isForInvoicingLike: isOneOf(forInvoicing, forInvoicingOnlyValidation),
};
