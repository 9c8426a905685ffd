import { Exception } from "./Exception.js";

export class NullReferenceException extends Exception {
  constructor(message?: string, innerException?: unknown) {
    super(message, innerException);
    this.name = "NullReferenceException";
  }
}
