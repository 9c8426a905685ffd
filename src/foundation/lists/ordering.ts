import { type Comparable, comparer } from "../objects/comparer.js";
import type { Selector } from "./Selector.js";

type Comparison<K> = (first: K, second: K) => number;

interface Sorting {
  <T extends Comparable>(items: readonly T[]): T[];
  <T>(items: readonly T[], keySelector: Selector<T, Comparable>): T[];
  <T, K>(items: readonly T[], keySelector: Selector<T, K>, comparison: Comparison<K>): T[];
}

interface Choosing {
  <T extends Comparable>(items: readonly T[]): T | null;
  <T, V extends Comparable>(items: readonly T[], valueSelector: Selector<T, V>): V | null;
  <T, V>(items: readonly T[], valueSelector: Selector<T, V>, comparison: Comparison<V>): V | null;
}

/** Read at each use, because the comparer loads after the lists. */
const naturalOrder = () => comparer as Comparison<unknown>;

/** A sorted copy. Missing keys come first, and items with equal keys keep their order. */
export const orderBy: Sorting = sort;

/** The exact reverse of `orderBy`: of items with equal keys, the later comes first. */
export const orderByDescending: Sorting = <T, K>(...order: Parameters<typeof sort<T, K>>) => sort(...order).reverse();

/** The smallest value: null when there is none, but also when one of them is missing. */
export const min: Choosing = choose(0);

/** The largest value, or null when there is none. */
export const max: Choosing = choose(-1);

/** Adds up the numbers, unrounded; anything else counts for nothing. */
export function sum(items: readonly (number | null | undefined)[]): number;
export function sum<T>(items: readonly T[], valueSelector: Selector<T, number | null | undefined>): number;
export function sum<T>(items: readonly T[], valueSelector?: Selector<T, unknown>): number {
  const values: readonly unknown[] = valueSelector ? items.map(valueSelector) : items;
  return values.reduce<number>((total, value) => (typeof value === "number" ? total + value : total), 0);
}

function sort<T, K>(
  items: readonly T[],
  keySelector?: Selector<T, K>,
  comparison: Comparison<K> = naturalOrder(),
): T[] {
  return items
    .map((item, i) => ({ item, key: orNull(keySelector ? keySelector(item, i, items) : (item as unknown as K)) }))
    .sort((a, b) => comparison(a.key, b.key))
    .map(({ item }) => item);
}

function choose(position: 0 | -1): Choosing {
  return <T, V>(items: readonly T[], valueSelector?: Selector<T, V>, comparison: Comparison<V> = naturalOrder()) => {
    const values = valueSelector ? items.map(valueSelector) : (items as unknown as readonly V[]);
    return Array.from(values, orNull).sort(comparison).at(position) ?? null;
  };
}

/** An unset field counts as null; the platform's sort would put it last without asking the comparison. */
const orNull = <K>(key: K): K => (key ?? null) as K;
