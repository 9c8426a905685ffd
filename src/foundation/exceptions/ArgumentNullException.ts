import { Exception } from "./Exception.js";
import { InvalidOperationException } from "./InvalidOperationException.js";

export class ArgumentNullException extends Exception {
  constructor(parameterName: string, detail?: string) {
    if (!parameterName.trim()) throw new InvalidOperationException("Le nom du paramètre ne peut pas être vide.");
    super(`Le paramètre « ${parameterName} » a une valeur null${detail === undefined ? "." : ` : ${detail}`}`);
    this.name = "ArgumentNullException";
  }
}
