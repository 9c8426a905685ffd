/**
 * Tells a completed deletion from a cancelled one and a failed one.
 */
export enum DeleteItemResult {
  Success = 0,
  Canceled = 1,
  Error = 2,
}
