/*
 * Checks that the editing functions change the very list they are given, and how often an
 * observable list reports it.
 */
import { expect, test, vi } from "vitest";
import { ObservableArray } from "../../platform/ObservableArray.js";
import { clear, insert, remove, replace } from "./editing.js";

// A position past the end, such as 7 in a list of three, appends, just like a function that
// accepts no item.
test.each([
  [0, [9, 1, 2, 3]],
  [-1, [1, 2, 9, 3]],
  [7, [1, 2, 3, 9]],
  [(other: number) => other > 1, [1, 9, 2, 3]],
  [() => false, [1, 2, 3, 9]],
])("an item is inserted at %s", (place, result) => {
  const list = [1, 2, 3];
  expect(insert(list, 9, place)).toBe(list);
  expect(list).toEqual(result);
});

test("an item is removed wherever it occurs", () => {
  // The dates are distinct objects, so only a comparison by value finds them. The two neighbours
  // at the start would trip a forward loop, which skips an item after each removal.
  const dates = [new Date(0), new Date(0), new Date(1), new Date(0)];
  remove(dates, new Date(0));
  expect(dates).toEqual([new Date(1)]);
});

test("new content and no content are one change each for those who listen", () => {
  const list = new ObservableArray([1, 2]);
  const listener = vi.fn();
  list.bind("change", listener);
  replace(list, [...list, 3]);
  expect([[...list], listener.mock.calls.length]).toEqual([[1, 2, 3], 1]);
  clear(list);
  clear(list);
  expect([list.length, listener.mock.calls.length]).toEqual([0, 2]);
});
