import { Exception } from "./Exception.js";

/** A reference of a received text names an object that the text doesn't hold. */
export class RefNotFoundException extends Exception {
  constructor(key: string) {
    super();
    this.message = `La clé correspondant à l'objet ${key} n'a pas été retrouvée lors de la reconstruction JSON.`;
  }
}
