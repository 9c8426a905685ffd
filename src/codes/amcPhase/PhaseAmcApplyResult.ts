/** How the complementary phase of an invoice ended. */
export enum PhaseAmcApplyResult {
  Success = 0,
  Failed = 1,
  InvoicingAborted = 2,
}
