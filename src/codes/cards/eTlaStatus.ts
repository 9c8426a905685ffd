/** Whether the server already knew an invoicing header number. */
export enum eTlaStatus {
  New = 0,
  AlreadyDeclared = 1,
}
