import { Exception } from "./Exception.js";

export class ArgumentException extends Exception {
  constructor(message?: string, innerException?: unknown) {
    super(message, innerException);
    this.name = "ArgumentException";
  }
}
