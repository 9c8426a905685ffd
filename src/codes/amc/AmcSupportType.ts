/** Where the data of a complementary cover were read. */
export enum AmcSupportType {
  None = 0,
  Attestation = 1,
  VitaleAmc = 2,
  VitaleMutual = 3,
  VitaleBeneficiaryAmoService = 4,
}
