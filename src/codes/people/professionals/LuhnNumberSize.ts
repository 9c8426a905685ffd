/** The lengths of the professional numbers that end in a Luhn key, the key included. */
export enum LuhnNumberSize {
  RppsNumberSize = 11,
  InvoicingNumberSize = 9,
}
