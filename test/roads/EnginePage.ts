import type { HostMessage } from "../browser/HostDouble.js";

/** The web view as a host has it: scripts go in, and only texts come out. */
export interface EnginePage {
  /** What nothing in the page caught. */
  readonly errors: string[];
  /** Runs a script, waits until the engine rests, and gives the messages that it has sent meanwhile. */
  run(script: string): Promise<HostMessage[]>;
  /** The JSON text of an expression's value. */
  read(expression: string): Promise<string>;
}
