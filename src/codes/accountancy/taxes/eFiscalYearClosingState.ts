/** The outcome of the checks before a fiscal year is closed. */
export enum eFiscalYearClosingState {
  Ok = 0,
  TransferNotFinalized = 1,
  ControlFailure = 2,
}
