/** What a prescription is asked of the server for. */
export enum PrescriptionQueryReason {
  Invoicing = 0,
  NotInvoicing = 1,
  Stop = 2,
  Duplicate = 3,
}
