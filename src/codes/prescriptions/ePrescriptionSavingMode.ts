/** How a prescription is saved. */
export enum ePrescriptionSavingMode {
  CreatePrescription = 1,
  EditPrescription = 2,
  RenewPrescription = 3,
  DuplicatePrescription = 4,
  CreatePrescriptionForInvoicing = 11,
  /** Replaces earlier prescriptions, to invoice them. */
  ReplacePrescriptionForInvoicing = 12,
  DocumentsAndMediaOnly = 13,
  ExtendPrescription = 14,
}
