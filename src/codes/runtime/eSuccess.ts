/** How an asynchronous operation ended. */
export enum eSuccess {
  Success = 0,
  /** As a rule the error has been shown. */
  Error = 1,
  Canceled = 2,
  /** The user chose to ignore the problem. */
  Ignored = 3,
  Stopped = 4,
  /** The operation is to be run again, for example after the Vitale card was read again. */
  Retry = 5,
}
