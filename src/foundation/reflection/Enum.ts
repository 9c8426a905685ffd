import { ArgumentNullException } from "../exceptions/ArgumentNullException.js";

/**
 * Reads enumerations at run time: TypeScript enumerations, and the constant objects of codes whose
 * values are texts. Never read a name with `E[value]`: where two members share a value, it gives the last.
 */

/** The members in their order of declaration, without the entries that lead a number back to its name. */
function members<E extends object>(enumType: E): [name: string, value: E[keyof E]][] {
  return Object.entries(enumType).filter(([name]) => Number.isNaN(Number(name)));
}

export const getNames = (enumType: object): string[] => members(enumType).map(([name]) => name);

export const getValues = <E extends object>(enumType: E): E[keyof E][] => members(enumType).map(([, value]) => value);

export const getCount = (enumType: object): number => members(enumType).length;

/** The member's name, or null. Where two members share a value, the one declared first is meant. */
export function getName(enumType: object, value: unknown): string | null {
  if (value == null) throw new ArgumentNullException("value");
  return members(enumType).find(([, member]) => member === value)?.[0] ?? null;
}

export const isValueDefined = (enumType: object, value: unknown): boolean => getName(enumType, value) !== null;
