/** The lines of an invoice to which a chosen formula applies. */
export enum AmcFormulaApplyAction {
  None = 0,
  OnAllItems = 1,
  OnCurrentItem = 2,
}
