import { Exception } from "./Exception.js";

export class InvalidOperationException extends Exception {
  constructor(message?: string, innerException?: unknown) {
    super(message, innerException);
    this.name = "InvalidOperationException";
  }
}
