/*
 * Fixes the rules for sorting, extremes and sums: ties, missing values, custom comparisons and
 * input that isn't a number. Sorting and choosing turn unset keys into null before they compare,
 * which explains most of the expected orders.
 */
import { expect, test } from "vitest";
import { max, min, orderBy, orderByDescending, sum } from "./ordering.js";

const acts = [
  { name: "a", rate: 2 },
  { name: "b", rate: null },
  { name: "c", rate: 1 },
  { name: "d", rate: 2 },
];
const namesOf = (items: readonly { name: string }[]) => items.map((item) => item.name).join("");

test("equal keys keep their order, and descending is the exact reverse", () => {
  // The rates are 2, null, 1, 2: null leads, then 1, and the tied a and d stay in list order.
  // Reversing the whole result also swaps the tie, giving d before a.
  expect(namesOf(orderBy(acts, (act) => act.rate))).toBe("bcad");
  expect(namesOf(orderByDescending(acts, (act) => act.rate))).toBe("dacb");
  expect(namesOf(acts)).toBe("abcd");
});

test("a comparison of one's own receives the keys", () => {
  const byLength = (first: string[], second: string[]) => first.length - second.length;
  const lists = [{ codes: ["AMI", "AIS"] }, { codes: [] }, { codes: ["AMX"] }];
  expect(orderBy(lists, (list) => list.codes, byLength).map((list) => list.codes.length)).toEqual([0, 1, 2]);
  // The result is the selected key, not the list item it came from.
  expect(max(lists, (list) => list.codes, byLength)).toEqual(["AMI", "AIS"]);
});

test("an unset value counts as null", () => {
  // Null and undefined tie, so they keep their order. Sorting the bare values would put undefined
  // last, since the platform never passes it to the comparison.
  expect(orderBy([3, null, 1, undefined, 2])).toEqual([null, undefined, 1, 2, 3]);
  expect([min([5, undefined, 3]), max([5, undefined, 3])]).toEqual([null, 5]);
});

test("the smallest and the largest value", () => {
  const dates = [new Date(2024, 1, 1), new Date(2023, 1, 1)];
  expect([min(dates), max(dates)]).toEqual([dates[1], dates[0]]);
  expect([min(acts, (act) => act.rate), max(acts, (act) => act.rate)]).toEqual([null, 2]);
  expect([min<number>([]), max<number>([])]).toEqual([null, null]);
});

test("a sum adds numbers only, even where the host sent a text", () => {
  // The text "2" is skipped rather than converted or concatenated: 1 + 3.5 = 4.5.
  expect(sum([1, "2" as unknown as number, null, 3.5])).toBe(4.5);
  expect(sum(acts, (act) => act.rate)).toBe(5);
});
