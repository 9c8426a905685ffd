import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { PrescriptionValidationInputsMode } from "./PrescriptionValidationInputsMode.js";

/** What a run of the wizard is started for. */
export enum InvoiceStepMode {
  /** A prescription is entered and invoiced at once. */
  InvoicingNewPrescription = 1,
  InvoicingExistingPrescription = 2,
  /** Corrects the AMC support of an invoice. */
  EditingAmcSupport = 3,
  /** Also changes an existing prescription, without validating its inputs. */
  CreatingPrescription = 4,
  ConsultingPrescription = 5,
  /** Changes a prescription to prepare its invoicing. */
  CreatingPrescriptionWithValidation = 6,
}

const { forSaving, forInvoicing, forInvoicingOnlyValidation } = PrescriptionValidationInputsMode;

type Kind = "invoicing" | "editing" | "consulting";
type Mode = InvoiceStepMode | null | undefined;

const traitsOf = chooseBy<
  InvoiceStepMode,
  { readonly tunnel: boolean; readonly kind: Kind; readonly validation: PrescriptionValidationInputsMode }
>("KelmEnums.InvoiceStepMode", {
  [InvoiceStepMode.InvoicingNewPrescription]: { tunnel: true, kind: "invoicing", validation: forInvoicing },
  [InvoiceStepMode.InvoicingExistingPrescription]: { tunnel: true, kind: "invoicing", validation: forInvoicing },
  [InvoiceStepMode.EditingAmcSupport]: { tunnel: false, kind: "editing", validation: forSaving },
  [InvoiceStepMode.CreatingPrescription]: { tunnel: true, kind: "editing", validation: forSaving },
  [InvoiceStepMode.ConsultingPrescription]: { tunnel: true, kind: "consulting", validation: forSaving },
  [InvoiceStepMode.CreatingPrescriptionWithValidation]: {
    tunnel: true,
    kind: "editing",
    validation: forInvoicingOnlyValidation,
  },
});

export const InvoiceStepModeHelper = {
  isTunnel: (mode: Mode): boolean => traitsOf(mode).tunnel,
  isInvoicing: (mode: Mode): boolean => traitsOf(mode).kind === "invoicing",
  isEditingMode: (mode: Mode): boolean => traitsOf(mode).kind === "editing",
  isConsultingMode: (mode: Mode): boolean => traitsOf(mode).kind === "consulting",
  toPrescriptionValidationInputsMode: (mode: Mode): PrescriptionValidationInputsMode => traitsOf(mode).validation,
};
