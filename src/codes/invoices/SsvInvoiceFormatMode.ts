/** What the SESAM-Vitale function "SSV_FormaterFactures" formats; it receives the mode as decimal text. */
export enum SsvInvoiceFormatMode {
  // To be confirmed with the function's manual: the numbers.
  None = 0,
  FseOnly = 1,
  FseAndDre = 2,
  DreOnly = 3,
}
