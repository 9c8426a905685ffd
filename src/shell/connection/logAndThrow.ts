import { logError } from "../../foundation/exceptions/logError.js";
import { showInPopup } from "../../foundation/exceptions/showError.js";

/** Shows an error on a phone: the log gets it, and then whoever called, since there is no popup helper. */
export function logAndThrow(error: unknown, callback?: (() => void) | null): void {
  logError(error);
  showInPopup(error, callback);
}
