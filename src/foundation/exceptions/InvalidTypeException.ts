import { Exception } from "./Exception.js";

export class InvalidTypeException extends Exception {
  constructor(message?: string, innerException?: unknown) {
    super(message, innerException);
    this.name = "InvalidTypeException";
  }
}
