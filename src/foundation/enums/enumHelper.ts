import { ValueTextTuple } from "../objects/ValueTextTuple.js";
import { getValues } from "./Enum.js";

/** What the helpers of most enumerations share: their texts and the choice list shown in forms. */
export interface EnumHelper<V, T> {
  toText: T;
  dataSource(): ValueTextTuple<V>[];
  fromValues(values: readonly V[]): ValueTextTuple<V>[];
}

/** A helper over `toText`. The choice list offers `items`, or else each value of the enumeration once. */
export function enumHelper<E extends object, T extends (value: E[keyof E]) => string>(
  enumType: E,
  toText: T,
  items: () => readonly E[keyof E][] = () => valuesInListOrder(enumType),
): EnumHelper<E[keyof E], T> {
  const fromValues = (values: readonly E[keyof E][]) => toChoices(values, toText);
  return { toText, fromValues, dataSource: () => fromValues(items()) };
}

/** A choice list of these values, in their order. */
export const toChoices = <V>(values: readonly V[], toText: (value: V) => string): ValueTextTuple<V>[] =>
  values.map((value) => new ValueTextTuple(value, toText(value)));

/** Whole numbers from 0 upward first, in ascending order; then the other values as declared. */
function valuesInListOrder<E extends object>(enumType: E): E[keyof E][] {
  const isIndex = (value: unknown) => Number.isInteger(value) && Number(value) >= 0;
  const values = [...new Set(getValues(enumType))];
  const indexes = values.filter(isIndex).sort((a, b) => Number(a) - Number(b));
  return [...indexes, ...values.filter((value) => !isIndex(value))];
}
