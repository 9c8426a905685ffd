/*
 * Checks how `chooseBy` answers single values and how `enumHelper` turns such answers into a
 * choice list.
 */
import { expect, test } from "vitest";
import { chooseBy } from "./chooseBy.js";
import { enumHelper } from "./enumHelper.js";

/**
 * 0 is declared twice and -1 comes first, so the list has to drop a duplicate and move the
 * negative value behind 0 and 1.
 */
enum Rank {
  Last = -1,
  First = 1,
  None = 0,
  Nothing = 0,
}

const toText = chooseBy("Rank", {
  [Rank.Last]: "dernier",
  // The choice list passes the value alone, so `plural` keeps its default there.
  [Rank.First]: (plural = false) => (plural ? "premiers" : "premier"),
  [Rank.None]: "aucun",
});

test("a choice list offers each value once, whole numbers first", () => {
  const choices = enumHelper(Rank, toText).dataSource();
  expect(choices.map(({ value, text }) => [value, text])).toEqual([
    [0, "aucun"],
    [1, "premier"],
    [-1, "dernier"],
  ]);
});

test("a case can take further arguments, and a value without a case is refused or gets the fallback", () => {
  expect(toText(Rank.First, true)).toBe("premiers");
  expect(() => toText(7 as Rank)).toThrow(
    "La valeur « 7 » ne fait pas partie ou n'est pas gérée dans l'enum « Rank ».",
  );
  expect(chooseBy("Rank", { [Rank.First]: "1er" }, "")(null)).toBe("");
});
