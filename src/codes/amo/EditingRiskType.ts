/** The risk as the user chooses it. The host answers with these numbers. */
export enum EditingRiskType {
  None = 0,
  Disease = 1,
  /** A disease that an accident of private life caused. */
  PrivacyAccident = 2,
  Maternity = 3,
  WorkAccident = 4,
  FreeCare = 5,
}
