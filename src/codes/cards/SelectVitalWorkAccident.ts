/** Where the work accident chosen from a Vitale card stands on it. */
export enum SelectVitalWorkAccident {
  At1 = 0,
  At2 = 1,
  /** The organisation of affiliation. */
  OrgAff = 2,
  /** The organisation that manages the accident. */
  OrgGst = 3,
}
