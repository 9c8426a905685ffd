/*
 * Adds a distinct class to its base, which callers can test with `instanceof`.
 */
import { Exception } from "./Exception.js";

export class InvalidTypeException extends Exception {}
