import { ArgumentNullException } from "../exceptions/ArgumentNullException.js";
import { InvalidEnumException } from "../exceptions/InvalidEnumException.js";

/**
 * Reads enumerations at run time: TypeScript enumerations, and the constant objects of codes whose
 * values are texts. Never read a name with `E[value]`: where two members share a value, it gives the last.
 */

/**
 * The members in their order of declaration, without the entries that lead a number back to its name and
 * without the operations and tables that stand beside some codes.
 */
function members<E extends object>(enumType: E): [name: string, value: E[keyof E]][] {
  return Object.entries(enumType).filter(([name, value]) => Number.isNaN(Number(name)) && !(value instanceof Object));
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

/** Recognises a code that was received or keyed in. */
export const isDefined = <E extends object>(enumType: E, value: unknown): value is E[keyof E] =>
  getValues(enumType).includes(value as E[keyof E]);

export function getValue<E extends object>(enumType: E, name: string): E[keyof E] {
  const member = members(enumType).find(([known]) => known === name);
  if (!member) throw new InvalidEnumException(`La valeur de nom « ${name} » n'est pas présente dans l'enum.`);
  return member[1];
}

export const getNextValue = <E extends object>(enumType: E, value: E[keyof E]): E[keyof E] =>
  getNeighbour(enumType, value, 1, "après");

export const getPreviousValue = <E extends object>(enumType: E, value: E[keyof E]): E[keyof E] =>
  getNeighbour(enumType, value, -1, "avant");

function getNeighbour<E extends object>(enumType: E, value: E[keyof E], step: number, side: string): E[keyof E] {
  const values = getValues(enumType);
  const index = values.indexOf(value);
  if (index < 0) throw new InvalidEnumException(enumType, value);
  const neighbour = values[index + step];
  if (neighbour === undefined) {
    throw new InvalidEnumException(`Aucune valeur dans l'enum ${side} la valeur ${value}.`);
  }
  return neighbour;
}
