/** Which bounds a period has. */
export enum PeriodPickerMode {
  /** The user has not chosen yet. */
  None = 0,
  Always = 1,
  From = 2,
  FromTo = 3,
  To = 4,
}
