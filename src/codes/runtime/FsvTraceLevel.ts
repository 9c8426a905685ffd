/** What the SESAM-Vitale services write into their traces. */
export enum FsvTraceLevel {
  Off = 0,
  /** The calls that end in an error. */
  Error = 1,
  /** Every call. */
  Verbose = 2,
}
