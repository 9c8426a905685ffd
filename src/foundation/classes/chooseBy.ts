import { InvalidEnumException } from "../exceptions/InvalidEnumException.js";

/**
 * What an operation answers for each value of an enumeration. An entry is the answer, or a function
 * that makes it at each call: from further arguments, from the configuration, or by throwing.
 */
export type Cases<V extends PropertyKey, T, A extends unknown[] = []> = {
  readonly [value in V]?: T | ((...args: A) => T);
};

/**
 * Builds an operation over an enumeration from a table of cases. A value without a case is refused
 * with the enumeration's name, or gets the fallback when one is given.
 *
 *     const toText = chooseBy("KelmEnums.DialogResult", { [DialogResult.Ok]: "Ok", [DialogResult.Yes]: "Oui" });
 */
export function chooseBy<V extends PropertyKey, T, A extends unknown[] = []>(
  enumName: string,
  cases: Cases<V, T, A>,
  ...fallback: [] | [T]
): (value: V | null | undefined, ...args: A) => T {
  return (value, ...args) => {
    const answer = value != null && Object.hasOwn(cases, value) ? cases[value] : undefined;
    if (answer === undefined) {
      if (fallback.length) return fallback[0];
      throw new InvalidEnumException(enumName, value);
    }
    return typeof answer === "function" ? (answer as (...args: A) => T)(...args) : (answer as T);
  };
}
