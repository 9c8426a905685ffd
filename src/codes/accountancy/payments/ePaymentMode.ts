/** How a revenue was cashed or an expense paid. */
export enum ePaymentMode {
  Cash = 0,
  Check = 1,
  /** Interbank payment order. */
  Tip = 2,
  Transfer = 3,
  CreditCard = 4,
  /** From or into the professional's private funds. */
  Private = 5,
  /** Flat-rate expense. */
  Package = 6,
}
