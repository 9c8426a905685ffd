/** Where the rights of a patient's complementary come from. */
export enum RightsSupportType {
  None = 0,
  /** A certificate keyed in on the prescription. */
  OrganizationCertificate = 1,
  SocialSecurityCard = 2,
  VitaleCard = 4,
  PatientFile = 8,
  /** The complementary's agreement to cover the care. */
  AmcSupportedReference = 16,
  VitaleADRi = 32,
}
