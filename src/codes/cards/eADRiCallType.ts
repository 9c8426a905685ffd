/** Why the rights service (ADRi) is called. */
export enum eADRiCallType {
  None = 0,
  User = 1,
  /** The configured level asks for it. */
  Systematic = 2,
  ReferenceDateChange = 3,
  InvoiceWithAmoSupportFromADRi = 4,
  InvoiceWithObsoleteAmoSupportFromADRi = 5,
  InvoiceInDegradedMode = 6,
  TargetedVitaleMissing = 7,
  TargetedVitaleAmoObsolete = 8,
  TargetedVitaleAmoBeneficiaryObsolete = 9,
  TargetedVitaleMutualObsolete = 10,
  TargetedVitaleAmcObsolete = 11,
  TargetedVitaleAld = 12,
  TargetedVitaleCmuC = 13,
  TargetedVitaleTpiACS = 14,
  /** The user refused the call. */
  Canceled = 15,
}
