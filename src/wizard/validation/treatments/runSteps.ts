import { success, type ValidateCallback } from "../results.js";

export type Step = (next: ValidateCallback) => void;

/**
 * Runs the steps up to the first that fails. A step may report a question and later its outcome, or restart the
 * validation and report nothing.
 */
export function runSteps([step, ...rest]: readonly Step[], callback: ValidateCallback): void {
  if (step) step((result) => (result.success ? runSteps(rest, callback) : callback(result)));
  else callback(success());
}
