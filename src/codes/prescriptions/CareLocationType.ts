/**
 * The location prescribed for a treatment, which also says which travel is billed: the flat allowance (IF)
 * and the kilometres (IK). `RdvCareLocationType` numbers two of its members the other way round.
 */
export enum CareLocationType {
  None = 0,
  /** The professional's office. */
  Cabinet = 1,
  Domicile = 2,
  /** At home, without travel. */
  Gratuit = 3,
  IFsansIK = 4,
  IKsansIF = 5,
  IFIMultiPatientsSansIK = 6,
  IFIMultiPatientsAvecIK = 7,
}
