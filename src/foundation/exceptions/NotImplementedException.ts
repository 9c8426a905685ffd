/*
 * An exception that brings a standard message for callers that give none.
 */
import { Exception } from "./Exception.js";

export class NotImplementedException extends Exception {
  constructor(message?: string | null, innerException?: unknown) {
    // An empty text is kept, because `??` replaces just null and undefined.
    super(message ?? "Non implémentée", innerException);
  }
}
