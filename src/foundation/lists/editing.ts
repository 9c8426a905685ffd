import { isSameValue } from "../objects/comparer.js";

// These change the list itself: records and care sessions share their lists, and all who hold one must see the change.

/**
 * Inserts an item at a position, where -1 means before the last item, or before the first item that has to follow
 * it: `insert(acts, act, (other) => other.Rank > act.Rank)`.
 */
export function insert<T>(items: T[], item: T, place: number | ((other: T) => unknown)): T[] {
  if (typeof place === "number") items.splice(place, 0, item);
  else {
    const i = items.findIndex(place);
    items.splice(i < 0 ? items.length : i, 0, item);
  }
  return items;
}

/** Those who listen to the list are told once, or not at all when it was empty. */
export function clear(items: unknown[]): void {
  if (items.length) items.splice(0);
}

/** Gives the list the content of another, as one change. */
export function replace<T>(items: T[], newItems: readonly T[]): void {
  items.splice(0, items.length, ...newItems);
}

/** Removes the item wherever it occurs. */
export function remove<T>(items: T[], item: T): void {
  for (let i = items.length - 1; i >= 0; i--) if (isSameValue(items[i], item)) items.splice(i, 1);
}
