/** Which button of a message box is the default, counted from the first. */
export enum MessageBoxDefaultButton {
  Button1 = 0,
  Button2 = 1,
  Button3 = 2,
}
