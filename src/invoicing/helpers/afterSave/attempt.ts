import { guarded } from "../../../foundation/exceptions/guarded.js";
import { logError } from "../../../foundation/exceptions/logError.js";

/** Guards a step whose failure mustn't stop a run, since its invoices are stored by then: its error is only logged. */
export function attempt(step: (done: () => void) => void, then: () => void): void {
  // What a box or a service of the page passes to `done` isn't meant for `then`.
  guarded(then, [], (done) => step(() => done()), logAndGoOn);
}

/** The same for a step that nobody waits for. */
export function attemptAndGoOn(step: () => void, then: () => void): void {
  attempt((done) => {
    step();
    done();
  }, then);
}

function logAndGoOn(error: unknown, goOn: () => void): void {
  logError(error);
  goOn();
}
