/*
 * Adds only a class and a name of its own to `Exception`.
 */
import { Exception } from "./Exception.js";

export class ArgumentException extends Exception {}
