/** Which parts an invoice claims, and how: the last character of zone 2 of group 1321. */
export const InvoiceAccountingWay = {
  None: "",
  /** The mandatory and the complementary part. */
  Normal: "1",
  AmcCancellation: "2",
  /** Not used in SESAM-Vitale, like the two that follow. */
  OverallRecycling: "3",
  AmoPartialRecycling: "4",
  AmcPartialRecycling: "5",
  NormalAmcOnly: "6",
  /** Not used in SESAM-Vitale. */
  NormalAmoOnly: "7",
  AmcCorrection: "A",
} as const;

export type InvoiceAccountingWay = (typeof InvoiceAccountingWay)[keyof typeof InvoiceAccountingWay];
