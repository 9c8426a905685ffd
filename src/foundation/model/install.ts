import { globals } from "../../shared.js";
import * as Prototype from "./Prototype.js";

/** Hosts build their own data into records before they hand them over. */
export function install(): void {
  globals.KelmTools = { ...globals.KelmTools, Prototype };
}
