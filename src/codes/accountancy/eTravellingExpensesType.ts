/** How an accountancy edition counts travelling expenses. */
export enum eTravellingExpensesType {
  /** By the flat rate for each kilometre. */
  KmBundle = 0,
  /** By the actual costs. */
  RealCoast = 1,
}
