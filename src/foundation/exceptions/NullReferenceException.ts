/*
 * A class of its own for `instanceof`, with everything else inherited from the base.
 */
import { Exception } from "./Exception.js";

export class NullReferenceException extends Exception {}
