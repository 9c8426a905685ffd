import { isEquals } from "../objects/Objects.js";
import { singleOrDefault } from "./elements.js";
import { groupBy } from "./groupBy.js";
import type { Selector } from "./Selector.js";

/** What a join keeps besides the matches. */
interface Scope {
  /** Left items without a match, beside null. */
  readonly left?: true;
  /** Right items without a match, after all others. Null items of the left list take part too. */
  readonly right?: true;
}

/**
 * Joins two lists by key, in the order of the left list. A pair join gives a result for each right item of the
 * same key, a group join one for all of them. `Left` and `Right` are null where that side can be missing.
 */
type Join<Left, Right, Shape = "pair"> = <L, R, K, T>(
  leftItems: readonly L[],
  rightItems: readonly R[],
  leftKeySelector: Selector<L, K>,
  rightKeySelector: Selector<R, K>,
  toResult: (leftItem: L | Left, right: (Shape extends "group" ? R[] : R) | Right, index: number) => T,
  isSameKey?: (leftKey: K, rightKey: K) => boolean,
) => T[];

export const innerGroupJoin = groupJoin<never, never>({});
export const leftGroupJoin = groupJoin<never, null>({ left: true });
export const rightGroupJoin = groupJoin<null, never>({ right: true });
export const fullGroupJoin = groupJoin<null, null>({ left: true, right: true });

export const innerJoin = pairJoin<never, never>({});
export const leftJoin = pairJoin<never, null>({ left: true });
export const rightJoin = pairJoin<null, never>({ right: true });
export const fullJoin = pairJoin<null, null>({ left: true, right: true });

function groupJoin<Left extends null, Right extends null>(scope: Scope): Join<Left, Right, "group"> {
  return (leftItems, rightItems, leftKeySelector, rightKeySelector, toResult, isSameKey = isEqualKey) => {
    const groups = groupBy(rightItems, rightKeySelector);
    const unmatched = new Set(groups);
    const entries = leftItems.flatMap((leftItem, i) => {
      if (leftItem == null && !scope.right) return [];
      const key = leftKeySelector(leftItem, i, leftItems);
      const group = singleOrDefault(groups, null, (candidate) => isSameKey(key, candidate.key));
      if (group) unmatched.delete(group);
      return group || scope.left ? [{ leftItem, group: group?.items ?? (null as Right) }] : [];
    });
    const others = scope.right ? [...unmatched].map(({ items }) => ({ leftItem: null as Left, group: items })) : [];
    return [...entries, ...others].map(({ leftItem, group }, i) => toResult(leftItem, group, i));
  };
}

function pairJoin<Left extends null, Right extends null>(scope: Scope): Join<Left, Right> {
  const joinGroups = groupJoin<Left, Right>(scope);
  return (leftItems, rightItems, leftKeySelector, rightKeySelector, toResult, isSameKey) => {
    const pairUp = <L, R>(leftItem: L, group: readonly R[] | Right) =>
      (group ?? [null as Right])
        .filter((rightItem) => rightItem != null || scope.left)
        .map((rightItem) => ({ leftItem, rightItem }));
    return joinGroups(leftItems, rightItems, leftKeySelector, rightKeySelector, pairUp, isSameKey)
      .flat()
      .map(({ leftItem, rightItem }, i) => toResult(leftItem, rightItem, i));
  };
}

/** Records are the same key when their contents are equal, dates at the same instant, and an unset key is null. */
const isEqualKey = (leftKey: unknown, rightKey: unknown) =>
  (leftKey ?? null) === (rightKey ?? null) || (typeof leftKey === "object" && isEquals(leftKey, rightKey));

/** The texts as a French enumeration: `joinString(names, ", ", " et ")` gives "Anne, Marc et Paul". */
export const joinString = (texts: readonly string[], separator: string, lastSeparator: string): string =>
  texts.length < 2 ? texts.join("") : texts.slice(0, -1).join(separator) + lastSeparator + texts.at(-1);
