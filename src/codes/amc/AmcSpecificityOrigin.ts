/** Where a CMU-C, AME or ACS situation was found. */
export enum AmcSpecificityOrigin {
  None = 0,
  BeneficiaryAmoService = 1,
  AmcSupport = 2,
}
