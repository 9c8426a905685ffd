import { describeThrown } from "../../foundation/exceptions/describeThrown.js";
import { showInPopup } from "../../foundation/exceptions/showError.js";
import { globals } from "../../shared.js";

/** Shows an error on a phone: the log gets it, and then whoever called, since there is no popup helper. */
export function logAndThrow(error: unknown, callback?: (() => void) | null): void {
  const { name = typeof error, message, stack } = describeThrown(error);
  globals.tracer.log(stack || message);
  globals.tracer.log(name);
  showInPopup(error, callback);
}
