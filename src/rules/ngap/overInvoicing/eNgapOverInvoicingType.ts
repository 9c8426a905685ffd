/** The ways in which added acts make wrong what a passage has invoiced already. */
export enum eNgapOverInvoicingType {
  PackageIncluded = 0,
  IncompatibleCare = 1,
  FixedNightIncrease = 2,
  MAU = 3,
  MCI = 4,
  /** The middle-of-night increase. */
  MM = 5,
}
