import { NotImplementedException } from "./NotImplementedException.js";

/** The body of an operation that has its signature and waits for its code. */
export function notBuiltYet(): never {
  throw new NotImplementedException();
}
