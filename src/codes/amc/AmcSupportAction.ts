/** Where the AMC support of a prescription comes from. The host answers with these numbers. */
export enum AmcSupportAction {
  None = 0,
  SelectVitaleCardAmc = 1,
  /** The certificate support of the patient's file. */
  SelectPatientFileAmc = 2,
  /** Entered for the prescription. */
  EditPrescriptionAmcSupport = 3,
  /** No complementary insurance. */
  IgnoreAmcSupport = 4,
  /** The beneficiary's AMO service, entered from a certificate. */
  SelectAttestationAmo = 5,
  /** Returned by the rights service (ADRi). */
  SelectVitaleADRiAmc = 6,
}
