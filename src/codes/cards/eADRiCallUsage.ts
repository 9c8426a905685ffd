/** What the rights service (ADRi) is called for. */
export enum eADRiCallUsage {
  PatientRightsConsulting = 0,
  PatientCompleting = 1,
  PrescriptionEditing = 2,
  Invoicing = 3,
}
