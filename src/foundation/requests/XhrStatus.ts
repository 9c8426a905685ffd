/** Status that the transport gives a request. */
export enum XhrStatus {
  Abort = 0,
}
