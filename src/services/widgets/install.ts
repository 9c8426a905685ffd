/*
 * Adds jsEval to the global KelmTools, keeping the entries already there.
 */
import { globals } from "../../shared.js";
import { jsEval } from "./page/jsEval.js";

export function install(): void {
  globals.KelmTools = { ...globals.KelmTools, jsEval };
}
