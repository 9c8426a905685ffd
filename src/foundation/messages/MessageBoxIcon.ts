/** The numbers also come from the server. */
export enum MessageBoxIcon {
  None = 0,
  Information = 1,
  Question = 2,
  Warning = 3,
  Error = 4,
  /** An error shown in the error popup, with its animation. */
  ErrorWithGif = 5,
}
