/*
 * Checks the centring and the grouping of texts by a mask.
 */
import { expect, test } from "vitest";
import { insertSeparator, padCenter } from "./padding.js";

// The text covers the middle of the fill pattern, which does not restart after it: "ababa" becomes
// "abxba".
test.each([
  ["ab", 5, undefined, "  ab "],
  ["x", 5, "ab", "abxba"],
  ["abcd", 5, "-", "-abcd"],
  ["abcdef", 5, "-", "abcdef"],
  ["ab", 5, "", "ab"],
])("%j centred in %d with %j is %j", (text, width, fill, line) => {
  expect(padCenter(text, width, fill)).toBe(line);
});

test.each([
  ["061234567899", "99 99 99 99 99", "06 12 34 56 78"],
  ["12", "99 99 99", "12  "],
  ["12", " 99", "12"],
  ["", "99 99", ""],
])("%j grouped as %j is %j", (text, mask, grouped) => {
  expect(insertSeparator(text, " ", mask)).toBe(grouped);
});
