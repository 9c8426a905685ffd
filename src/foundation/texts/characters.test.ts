/*
 * Checks the replacing, cutting and trimming of single characters, including counts of zero or
 * less and an empty trim character.
 */
import { expect, test } from "vitest";
import { chrTran, lTrim, right, rTrim } from "./characters.js";

test("characters are translated by their place, and removed without a counterpart", () => {
  expect(chrTran("1 250,5 €", ", €", ".")).toBe("1250.5");
  // The first place of a repeated old character counts, so "y" is never used.
  expect(chrTran("aab", "aa", "xy")).toBe("xxb");
});

test("the end of a text is never more than the text", () => {
  expect([5, 2, 0, -1].map((count) => right("abc", count))).toEqual(["abc", "bc", "", ""]);
});

test("a character is trimmed on one side only", () => {
  expect([rTrim("01200", "0"), lTrim("0012 0", "0"), rTrim("000", "0"), rTrim(" ab  "), rTrim("ab", "")]).toEqual([
    "012",
    "12 0",
    "",
    " ab",
    "ab",
  ]);
});
