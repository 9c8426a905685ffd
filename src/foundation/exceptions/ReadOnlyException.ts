/*
 * An exception whose message joins the name of a property to that of its owner.
 */
import { Exception } from "./Exception.js";

export class ReadOnlyException extends Exception {
  /**
   * A class can be passed as `owner` itself, since it has a `name`.
   */
  constructor(propertyName: string, owner: { readonly name: string }) {
    super(`La propriété ${owner.name}.${propertyName} » est en lecture seule.`);
  }
}
