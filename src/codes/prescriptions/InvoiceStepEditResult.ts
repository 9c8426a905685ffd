/** The outcome of a wizard step. */
export enum InvoiceStepEditResult {
  GotoPreviousStep = 1,
  GotoNextStep = 2,
  RetryThisStep = 3,
  GotoSpecifiedStep = 4,
  Cancelled = 5,
  Stopped = 6,
  /** All the steps have ended. */
  Success = 7,
}
