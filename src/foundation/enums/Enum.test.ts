/*
 * Checks reading and stepping through enumerations on two kinds: a numeric one with unsorted,
 * repeated values, and a constant object whose values are texts.
 */
import { expect, test } from "vitest";
import { getName, getNames, getNextValue, getPreviousValue, getValue, getValues, isDefined } from "./Enum.js";

/**
 * `First` and `Winner` share 1, so the reverse entry `Rank[1]` holds "Winner", while `getName`
 * must find "First".
 */
enum Rank {
  Second = 2,
  First = 1,
  Winner = 1,
}
const Code = { General: "01", Work: "1" } as const;

test("members are read in the order of their declaration, the first of two that share a value", () => {
  expect(getNames(Rank)).toEqual(["Second", "First", "Winner"]);
  expect(getValues(Rank)).toEqual([2, 1, 1]);
  expect([getName(Rank, 1), getName(Rank, 3), getName(Code, "01")]).toEqual(["First", null, "General"]);
  expect([getValue(Rank, "Winner"), getValue(Code, "Work")]).toEqual([1, "1"]);
});

test("a value is a member only in its own type", () => {
  // The comparison is strict: the text "1" is no `Rank`, just as the number 1 is no `Code`.
  expect([1, "1", "First", null].map((value) => isDefined(Rank, value))).toEqual([true, false, false, false]);
  expect([1, "1"].map((value) => isDefined(Code, value))).toEqual([false, true]);
});

test("stepping follows the declaration and stops at its ends", () => {
  expect([getNextValue(Rank, Rank.Second), getPreviousValue(Rank, Rank.First)]).toEqual([1, 2]);
  expect(() => getPreviousValue(Rank, Rank.Second)).toThrow("Aucune valeur dans l'enum avant la valeur 2.");
  expect(() => getNextValue(Code, Code.Work)).toThrow("Aucune valeur dans l'enum après la valeur 1.");
  // 7 has no index, so it is refused as a foreign value before a neighbour is looked up.
  expect(() => getNextValue(Rank, 7 as Rank)).toThrow("La valeur « 7 » ne fait pas partie de l'enum");
});
