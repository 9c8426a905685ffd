/** Whose appointments an invoicing takes. */
export enum eInvoicingHpExecuteMode {
  AllHp = 0,
  SelectedHp = 1,
}
