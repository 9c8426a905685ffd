import { AsyncIteratorBase } from "./AsyncIteratorBase.js";

/** Ends a run with a result that stands for the exception. */
export abstract class AsyncIterator<R> extends AsyncIteratorBase<R> {
  protected abstract fromException(error: unknown): R;

  protected catchException(error: unknown, terminate: (result: R | null) => void): void {
    terminate(this.fromException(error));
  }
}
