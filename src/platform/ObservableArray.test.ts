/*
 * Checks that a changing call is told once, after the content has changed, and that derived lists
 * aren't observable.
 */
import { expect, test } from "vitest";
import { ObservableArray } from "./ObservableArray.js";

test("each call that changes the list is told once, and what is derived from the list is a plain list", () => {
  const list = new ObservableArray([3]);
  const contents: number[][] = [];
  // Copied, since every change is made to the same list.
  list.bind("change", () => contents.push([...list]));

  list.push(1, 2);
  list.sort();
  // Replaces the leading 1 by 7 and 8, which gives [7, 8, 2, 3].
  list.splice(0, 1, 7, 8);
  list.splice(2);
  list.pop();
  expect(contents).toEqual([[3, 1, 2], [1, 2, 3], [7, 8, 2, 3], [7, 8], [7]]);

  const derived = [list.filter((n) => n > 0), list.map((n) => [n]), list.slice(), list.concat([1]), list.splice(0, 1)];
  expect(derived.filter((result) => result instanceof ObservableArray)).toEqual([]);
});
