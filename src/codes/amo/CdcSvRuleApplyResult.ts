/** How a run of the SESAM-Vitale rules ended, or how it goes on after a rule has failed. */
export enum CdcSvRuleApplyResult {
  /** After a failed rule: go on where the run stopped. */
  Success = 0,
  /** The user already knows why. */
  Stopped = 1,
  Cancelled = 2,
  RetryThisInvoiceItem = 3,
  /** All acts of the current invoice. */
  RetryInvoiceItems = 4,
  /** The current invoice and its acts. */
  RetryThisInvoice = 5,
  RetryInvoices = 6,
  /** Something other than a rule failed, and was shown. */
  Exception = 7,
  /** The data were corrected: start again from the prescriptions. */
  Restart = 8,
}
