import { ePrescriptionEditingMode } from "../../codes/prescriptions/ePrescriptionEditingMode.js";
import { eTreatmentEditableLevel } from "../../codes/prescriptions/eTreatmentEditableLevel.js";
import type { SecureType } from "../../codes/secureTypes/SecureType.js";
import { orderBy } from "../../foundation/lists/ordering.js";
import { makeOwn } from "../../records/core/sharedSupports.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { initLoadedPrescriptionForEditing } from "../../wizard/workflows/prescriptions/loading.js";
import { newHostWizard } from "./newHostWizard.js";
import { typed } from "./typed.js";

/** A boolean in place of the secure type says whether the treatments are series of appointments only. */
export function createPrescription(patient: object | null, secureType?: SecureType | boolean | null): void {
  const record = typed(patient, Patient);
  newHostWizard().startPrescription(null, record, secureType);
}

/** The patient is read first, so that one who is refused leaves the open run alone. */
export function startInvoicing(patient: object | null): void {
  const record = typed(patient, Patient);
  newHostWizard().startFacturation(null, record);
}

export function editOrConsultPrescription(prescription: object): void {
  editOrConsultPrescriptionCore(prescription, ePrescriptionEditingMode.EditPrescription);
}

/** The host gives each treatment its `editableLevel`: one that is invoiced makes the run a consultation. */
export function editOrConsultPrescriptionCore(data: object, editingMode: ePrescriptionEditingMode): void {
  const prescription = typed(data, Prescription);
  for (const treatment of prescription.Treatments) {
    treatment.TreatmentCares = orderBy(treatment.TreatmentCares, ({ LineNumber }) => LineNumber);
  }
  initLoadedPrescriptionForEditing(prescription, editingMode);
  const levels = prescription.Treatments.map(({ Id, editableLevel }) => ({
    TreatmentId: Id,
    EditableLevel: editableLevel,
  }));
  const isInvoiced = levels.some(({ EditableLevel }) => EditableLevel === eTreatmentEditableLevel.Invoiced);
  if (isInvoiced) newHostWizard().consultPrescription(prescription);
  else newHostWizard().editPrescription(prescription, levels);
}

/** Works on the host's data, before they are typed. The supports that the patient's file holds stay shared. */
export function renewPrescription(data: Partial<Prescription>): void {
  const { Patient: patient, AmoSupport: amoSupport, AmcSupport: amcSupport } = data;
  for (const treatment of data.Treatments ?? []) treatment.editableLevel = eTreatmentEditableLevel.FullEditable;
  if (amoSupport && data.AmoSupportId !== patient?.AmoSupportId) data.AmoSupportId = makeOwn(amoSupport);
  if (amcSupport && ![patient?.AttestationAmcSupportId, patient?.VitaleAmcSupportId].includes(data.AmcSupportId)) {
    data.AmcSupportId = makeOwn(amcSupport);
  }
  editOrConsultPrescriptionCore(data, ePrescriptionEditingMode.RenewPrescription);
}
