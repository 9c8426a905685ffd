import { guarded, type Work } from "../../foundation/exceptions/guarded.js";
import type { SuccessCallback } from "./InvoiceActionProcessor.js";

/** Calls `done` once. */
export type Task = Work<[success: boolean]>;

/**
 * Runs the tasks one after another, up to the first that fails. An exception is shown, and is a failure. Unlike the
 * steps of a validation (`runSteps`), tasks show their own boxes, and are guarded after a wait too.
 */
export function runInTurn(tasks: readonly Task[], callback: SuccessCallback): void {
  guarded(callback, [false], (done, resume) => {
    const runFrom = (index: number): void => {
      const task = tasks[index];
      const goOn = resume((success: boolean) => (success ? runFrom(index + 1) : done(false)));
      if (task) task(goOn, resume);
      else done(true);
    };
    runFrom(0);
  });
}
