/*
 * An exception with a class of its own and the behaviour of its base.
 */
import { Exception } from "./Exception.js";

export class InvalidOperationException extends Exception {}
