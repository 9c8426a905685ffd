import { Exception } from "./Exception.js";

/** Refuses a value that arrives untyped. Types are named by their class: "String", "Date", "AmoSupport". */
export class ArgumentTypeException extends Exception {
  constructor(message: string);
  constructor(expectedType: string, receivedType: string, argumentName?: string);
  constructor(expected: string, receivedType?: string, argumentName?: string) {
    const name = argumentName ? ` ayant le nom « ${argumentName} »` : "";
    super(
      receivedType === undefined ? expected : `Le paramètre${name} est de type ${receivedType} au lieu de ${expected}.`,
    );
  }
}
