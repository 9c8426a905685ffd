/** What the user wants done with the added acts that cause an over-invoicing. */
export enum eNgapOverInvoicingResponse {
  None = 0,
  RemoveCare = 1,
  MakeCareFree = 2,
  AllowOverInvoicing = 3,
  Stop = 4,
}
