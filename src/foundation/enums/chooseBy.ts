import { InvalidEnumException } from "../exceptions/InvalidEnumException.js";

/**
 * What an operation answers for each value of an enumeration. An entry is the answer, or a function
 * that makes it at each call: from further arguments, from the configuration, or by throwing.
 */
export type Cases<V extends PropertyKey, T, A extends unknown[] = []> = {
  readonly [value in V]?: Answer<T, A>;
};

type Answer<T, A extends unknown[]> = T | ((...args: A) => T);

/**
 * Builds an operation over an enumeration from a table of cases. A value without a case is refused
 * with the enumeration's name, or gets the fallback when one is given; like a case, the fallback can
 * be a function.
 *
 *     const toText = chooseBy("KelmEnums.DialogResult", { [DialogResult.Ok]: "Ok", [DialogResult.Yes]: "Oui" });
 */
export function chooseBy<V extends PropertyKey, T, A extends unknown[] = []>(
  enumName: string,
  cases: Cases<V, T, A>,
  ...fallback: [] | [Answer<T, A>]
): (value: V | null | undefined, ...args: A) => T {
  return (value, ...args) => {
    let answer = value != null && Object.hasOwn(cases, value) ? cases[value] : undefined;
    if (answer === undefined) {
      if (!fallback.length) throw new InvalidEnumException(enumName, value);
      answer = fallback[0];
    }
    return typeof answer === "function" ? (answer as (...args: A) => T)(...args) : (answer as T);
  };
}

/** Answers a case, or the fallback, by refusing the value with a message of its own. */
export const refuse =
  (message: string, Refusal: new (message: string) => Error = InvalidEnumException) =>
  (): never => {
    throw new Refusal(message);
  };
