/*
 * Writes a caught value to the tracer in two entries, first the stack, or the message where there
 * is none, then the name.
 */
import { globals } from "../../shared.js";
import { describeThrown } from "./describeThrown.js";

export function logError(error: unknown): void {
  // A thrown text has no name, so its type, "string", is logged instead.
  const { name = typeof error, message, stack } = describeThrown(error);
  globals.tracer.log(stack || message);
  globals.tracer.log(name);
}
