/*
 * Reports a null argument, either with a sentence built around the parameter's name or with a
 * complete message and its cause.
 */
import { Exception } from "./Exception.js";
import { InvalidOperationException } from "./InvalidOperationException.js";

export class ArgumentNullException extends Exception {
  constructor(parameterName: string, detail?: string);
  /** With a cause, or null in its place, the first argument is the whole message. */
  constructor(message: string, innerException: Error | null);
  constructor(parameterName: string, detail?: string | Error | null) {
    if (!parameterName.trim()) throw new InvalidOperationException("Le nom du paramètre ne peut pas être vide.");
    // `typeof null` is "object", so an explicit null selects the whole-message form, while an
    // omitted detail or a text leads to `describe`.
    const isMessage = typeof detail === "object";
    super(isMessage ? parameterName : describe(parameterName, detail), isMessage ? detail : null);
  }
}

const describe = (parameterName: string, detail?: string) =>
  `Le paramètre « ${parameterName} » a une valeur null${detail === undefined ? "." : ` : ${detail}`}`;
