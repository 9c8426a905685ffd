/** What a run of invoicing does: issue invoices, or cancel or correct a DRE already issued. */
export enum InvoicingProcessType {
  None = 0,
  Standard = 1,
  DreCancellation = 2,
  DreCorrection = 3,
}
