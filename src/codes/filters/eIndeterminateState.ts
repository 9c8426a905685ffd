/** The value of a check box with three states. */
export enum eIndeterminateState {
  Unchecked = 0,
  Indeterminate = 1,
  Checked = 2,
}
