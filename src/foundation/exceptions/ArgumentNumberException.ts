/*
 * Reports a wrong number of arguments, from a finished message or from two counts.
 */
import { Exception } from "./Exception.js";

export class ArgumentNumberException extends Exception {
  constructor(message?: string);
  constructor(expectedCount: number, receivedCount: number);
  /**
   * Without arguments, the class name serves as the message.
   */
  constructor(expected: string | number = "ArgumentNumberException", receivedCount?: number) {
    super(
      typeof expected === "string"
        ? expected
        : `Le nombre d'arguments passés en paramètre est ${receivedCount} au lieu de ${expected}.`,
    );
  }
}
