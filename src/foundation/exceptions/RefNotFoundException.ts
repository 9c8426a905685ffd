import { Exception } from "./Exception.js";

/** A reference of a received text names an object that the text doesn't hold. It is shown under its base's name. */
export class RefNotFoundException extends Exception {
  constructor(key: string) {
    super();
    this.name = "Exception";
    this.message = `La clé correspondant à l'objet ${key} n'a pas été retrouvée lors de la reconstruction JSON.`;
  }
}
