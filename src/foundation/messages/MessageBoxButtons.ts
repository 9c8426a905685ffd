/** The set of buttons of a message box, shown in the order of the name. */
export enum MessageBoxButtons {
  Ok = 0,
  OkCancel = 1,
  AbortRetryIgnore = 2,
  YesNoCancel = 3,
  YesNo = 4,
  RetryCancel = 5,
  /** A yes/no choice that the user must make. */
  YesNoSecured = 6,
}
