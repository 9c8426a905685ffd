import { isEquals } from "../objects/Objects.js";
import { GroupByItem } from "./GroupByItem.js";
import type { Selector } from "./Selector.js";

/**
 * The items by key, the groups in the order in which their keys first occur. Dates are the same key at the
 * same instant, and records when their contents are equal. An unset key is the same as null.
 */
export function groupBy<T, K, V = T>(
  items: readonly T[],
  keySelector: Selector<T, K>,
  valueSelector?: (item: T) => V,
): GroupByItem<K, V>[] {
  const groups: GroupByItem<K, V>[] = [];
  // Records are compared one by one; all other keys are found at once.
  const byValue = new Map<unknown, GroupByItem<K, V>>();
  const byInstant = new Map<unknown, GroupByItem<K, V>>();
  let i = 0;
  for (const item of items) {
    const key = keySelector(item, i++, items);
    const value = key instanceof Date ? key.getTime() : (key ?? null);
    const known = key instanceof Date ? byInstant : byValue;
    let group =
      value && typeof value === "object" ? groups.find((other) => isEquals(other.key, key)) : known.get(value);
    if (!group) {
      group = new GroupByItem(key);
      groups.push(group);
      if (!Number.isNaN(value)) known.set(value, group);
    }
    group.items.push(valueSelector ? valueSelector(item) : (item as unknown as V));
  }
  return groups;
}
