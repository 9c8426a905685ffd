import { guarded, type Resume } from "../../foundation/exceptions/guarded.js";
import type { SuccessCallback } from "./InvoiceActionProcessor.js";

/** Calls `done` once. Any other callback with which it goes on after a wait is wrapped in `resume`. */
export type Step = (done: SuccessCallback, resume: Resume) => void;

/** Runs the steps one after another, up to the first that fails. An exception is shown, and is a failure. */
export function runInTurn(steps: readonly Step[], callback: SuccessCallback): void {
  guarded(callback, [false], (done, resume) => {
    const runFrom = (index: number): void => {
      const step = steps[index];
      const goOn = resume((success: boolean) => (success ? runFrom(index + 1) : done(false)));
      if (step) step(goOn, resume);
      else done(true);
    };
    runFrom(0);
  });
}
