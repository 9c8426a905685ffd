/** Whether a record that the server returns for editing may be changed. */
export enum ItemStatus {
  None = 0,
  /** It may only be consulted. */
  ReadOnly = 1,
}
