import { guarded, type Work } from "../../../foundation/exceptions/guarded.js";

/** Guards a filling, whose exception is the caller's to show. It goes on after the end: no wait popup stays open. */
export function endingOnce(close: (success: boolean) => void, work: Work<[success: boolean]>): void {
  guarded(close, [false], work, (error, fail) => {
    fail();
    throw error;
  });
}
