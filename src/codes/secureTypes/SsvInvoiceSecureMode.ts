/** The secure mode that the SESAM-Vitale function "SSV_FormaterFactures" receives, as decimal text. */
export enum SsvInvoiceSecureMode {
  // To be confirmed with the function's manual: the numbers.
  SV_Vitale = 0,
  SV_sans_Vitale = 1,
  SV_Degraded = 2,
  SV_Visite = 3,
  SV_Desynchro = 4,
}
