/*
 * Runs one cursor twice over the same growing list, to show how a failed item is postponed.
 */
import { expect, test } from "vitest";
import { SyncIterator } from "./SyncIterator.js";

test("after an exception a cursor resumes behind the item that failed, and visits it again at the end", () => {
  const iterator = new SyncIterator(["a", "b", "c"]);
  const visited: string[] = [];
  const visit = (item: string) => {
    if (item === "b" && !visited.includes("c")) throw new Error("b needs c");
    visited.push(item);
  };
  expect(() => iterator.iterate(visit)).toThrow("b needs c");
  // The cursor still stands on "b", so the list becomes a, b, c, b; stepping past index 1 leaves c
  // and b for the second run.
  iterator.items.push(iterator.getCurrentItem() ?? "");
  iterator.increaseIndex();
  iterator.iterate(visit);
  expect(visited).toEqual(["a", "c", "b"]);
});
