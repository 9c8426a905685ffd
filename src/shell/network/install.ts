/*
 * Adds an AjaxBridge to the shared KelmTools, keeping its other members.
 */
import { globals } from "../../shared.js";
import { AjaxBridge } from "./AjaxBridge.js";

export function install(): void {
  globals.KelmTools = { ...globals.KelmTools, Ajax: new AjaxBridge() };
}
