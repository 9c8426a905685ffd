/**
 * Separates unvalidated from validated writings; Both is a value of its own, not a combination of
 * bits.
 */
export enum eWritingValidationType {
  NotValidated = 0,
  Validated = 1,
  Both = 2,
}
