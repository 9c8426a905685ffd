import { isSameValue } from "../objects/comparer.js";
import { Hash } from "../objects/Hash.js";
import { groupBy } from "./groupBy.js";
import type { Predicate, Selector } from "./Selector.js";

/** Whether every item matches. Unlike the platform's `every`, an empty list doesn't. */
export const all = <T>(items: readonly T[], predicate: Predicate<T>): boolean =>
  items.length > 0 && items.every(predicate);

/** Whether the list holds the value; dates count by their instant. */
export const contains = <T>(items: readonly T[], item: T): boolean => items.some((other) => isSameValue(other, item));

/** The first item of each key, or of each value. Keys are the same as in `groupBy`. */
export const distinct = <T>(items: readonly T[], keySelector: Selector<T, unknown> = (item) => item): T[] =>
  groupBy(items, keySelector).map((group) => group.items[0] as T);

export const union = <T>(items: readonly T[], others: readonly T[]): T[] => distinct([...items, ...others]);

/** The selected lists as one; a missing list adds nothing. */
export const selectMany = <T, R>(
  items: readonly T[],
  selector: Selector<T, R | readonly R[] | null | undefined>,
): R[] => items.flatMap((item, i) => selector(item, i, items) ?? []);

/** The items, or a value of each, by their keys. A key that occurs twice is an error. */
export function toDictionary<T, K, V = T>(
  items: readonly T[],
  keySelector: Selector<T, K>,
  valueSelector?: Selector<T, V>,
): Hash<K, V> {
  const dictionary = new Hash<K, V>();
  items.forEach((item, i) => {
    dictionary.add(keySelector(item, i, items), valueSelector ? valueSelector(item, i, items) : (item as unknown as V));
  });
  return dictionary;
}
