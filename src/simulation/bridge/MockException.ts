import { Exception } from "../../foundation/exceptions/Exception.js";
import * as Guid from "../../foundation/identifiers/Guid.js";

/** The scenario has no answer to a message, or more than one. */
export class MockException extends Exception {
  readonly mockException = Guid.newGuid();
}
