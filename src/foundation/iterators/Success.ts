/**
 * Holds a single mutable flag, which SuccessAsyncIterator reads to decide whether its run goes on.
 */
export class Success {
  constructor(public success: boolean) {}
}
