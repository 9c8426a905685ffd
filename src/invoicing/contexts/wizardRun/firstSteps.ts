import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { isVitaleReadObsolete } from "../../../records/vitale/vitaleReadTests.js";
import { engine } from "../../../shared.js";
import type { InvoiceStepSelectPatientJumper } from "../../../wizard/steps/patient/InvoiceStepSelectPatientJumper.js";
import type { InvoiceStepSelectSecureTypeJumper } from "../../../wizard/steps/secureType/InvoiceStepSelectSecureTypeJumper.js";
import type { InvoiceStepContext } from "./InvoiceStepContext.js";

/** The first step that shows a screen. */
export function getFirstInvoiceStep(this: InvoiceStepContext): InvoiceStep {
  // A portable reader has given both the patient and the secure type.
  if (this.patientAlreadyKnown && this.tlaBeneficiaryCache) return InvoiceStep.EditPrescriptionHeader;
  return !this.patientAlreadyKnown && isCreating(this) ? InvoiceStep.SelectPatient : InvoiceStep.SelectSecureType;
}

export function getStartingJumper(
  this: InvoiceStepContext,
): InvoiceStepSelectPatientJumper | InvoiceStepSelectSecureTypeJumper {
  return this.getFirstInvoiceStep() === InvoiceStep.SelectPatient
    ? new engine.InvoiceStepSelectPatientJumper()
    : new engine.InvoiceStepSelectSecureTypeJumper();
}

/** An existing prescription only has the card read where it changes to a secure type that needs it. */
export function isVitaleReadRequired(this: InvoiceStepContext): boolean {
  const { Patient: patient, SecureType: secureType } = this.currentTreatment;
  if (!patient || !needsCard(secureType)) return false;
  if (!isCreating(this) && needsCard(this._prescriptionInitialSecureType)) return false;
  // The certification tests force the date, and want a read in each entry.
  if (isCndaMode()) return !this.vitaleReadDuringPrescriptionEditing;
  return isVitaleReadObsolete(patient.VitaleRead, patient.VitaleReadDate);
}

const isCreating = ({ currentTreatment }: InvoiceStepContext) =>
  currentTreatment.editingMode === ePrescriptionEditingMode.CreatePrescription;

const needsCard = (type: SecureType | null) => SecureTypeHelper.isVitaleCardInsertionRequired(type ?? SecureType.None);
