import { guarded, type Work } from "../../../foundation/exceptions/guarded.js";

/** Guards a filling. Its exception is the caller's to show, and is thrown on after the end: no wait popup stays open. */
export function endingOnce(close: (success: boolean) => void, work: Work<[success: boolean]>): void {
  guarded(close, [false], work, (error, fail) => {
    fail();
    throw error;
  });
}
