/** Runs a step on an item; `next` receives the step's result, at once or later. */
export type AsyncStep<T, R> = (item: T, next: (result?: R | null) => void, index: number) => void;

/**
 * Runs asynchronous steps over a list, one after another. The run ends at the first result that isn't a
 * success, at the first exception, or when it is cancelled.
 */
export abstract class AsyncIteratorBase<R> {
  private isCanceled = false;

  /** Whether a step's result lets the run go on; a step without a result does. */
  protected abstract isSuccess(result: R): boolean;

  /** Handles what a step threw: it may call `terminate`, or throw. */
  protected abstract catchException(error: unknown, terminate: (result: R | null) => void): void;

  /** Whether the step that reported this failure may report again, with the outcome of the user's answer. */
  protected mayBeQuestion(_failure: R): boolean {
    return true;
  }

  /** `terminate` receives the result that ended the run, or that of the last step. What it throws isn't caught. */
  iterate<T>(items: readonly T[], action: AsyncStep<T, R>, terminate: (result: R | null) => void): void {
    this.isCanceled = false;
    const isOver = (index: number, result: R | null) => index >= items.length || this.isEnd(result);

    // Steps that report at once follow each other in a loop: calls within calls would exhaust the stack.
    const runFrom = (first: number, previous: R | null): void => {
      let result: R | null | undefined = previous;
      try {
        for (let index = first; !isOver(index, result); index++) {
          result = runStep(index);
          if (result === undefined) return;
        }
      } catch (error) {
        this.catchException(error, terminate);
        return;
      }
      terminate(result);
    };

    /** Gives the step's result, or undefined when the step will report it later. */
    const runStep = (index: number): R | null | undefined => {
      let isRunning = true;
      let isSettled = false;
      let reported: R | null | undefined;
      const next = (result: R | null = null) => {
        // The first report holds. Nobody has seen a question, let alone answered it, while its step still runs.
        if (isSettled || (isRunning && reported !== undefined)) return;
        isSettled = result === null || this.isSuccess(result) || !this.mayBeQuestion(result);
        if (isRunning) reported = result;
        else runFrom(index + 1, result);
      };
      action(items[index] as T, next, index);
      isRunning = false;
      return reported;
    };

    runFrom(0, null);
  }

  /** The run ends as soon as the current step reports its result. */
  cancelIterate(): void {
    this.isCanceled = true;
  }

  isIterateCanceled(): boolean {
    return this.isCanceled;
  }

  private isEnd(result: R | null): boolean {
    return this.isCanceled || (result !== null && !this.isSuccess(result));
  }
}
