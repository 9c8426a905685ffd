import { logError } from "../../../foundation/exceptions/logError.js";

/**
 * Runs a step whose failure mustn't stop a run, since its invoices are stored by then. `then` follows once, and
 * outside the `try`: when the step reports that it is done, or when it has thrown.
 */
export function attempt(step: (done: () => void) => void, then: () => void): void {
  let isRunning = true;
  let isDone = false;
  const done = () => {
    if (isDone) return;
    isDone = true;
    if (!isRunning) then();
  };
  try {
    step(done);
  } catch (error) {
    logError(error);
    done();
  }
  isRunning = false;
  if (isDone) then();
}

/** The same for a step that nobody waits for. */
export function attemptAndGoOn(step: () => void, then: () => void): void {
  attempt((done) => {
    step();
    done();
  }, then);
}
