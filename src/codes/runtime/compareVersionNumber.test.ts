/*
 * Checks the order of dotted versions, including missing ones and parts that aren't numbers.
 */
import { expect, test } from "vitest";
import { ComparerResult } from "./ComparerResult.js";
import { compareVersionNumber } from "./compareVersionNumber.js";

// In "1.x.1" against "1.2" no part decides, so the lengths do: 3 - 2 = 1, `Greater`.
test.each([
  ["1.40.9", "Smaller", "1.40.11"],
  ["1.40", "Smaller", "1.40.0"],
  ["2", "Greater", "1.40.11"],
  ["05.00", "Equal", "5.0"],
  ["1.x", "Equal", "1.y"],
  ["1.x.1", "Greater", "1.2"],
  [null, "Smaller", "0"],
  [null, "Equal", undefined],
] as const)("%s is %s against %s", (first, order, second) => {
  expect(compareVersionNumber(first, second)).toBe(ComparerResult[order]);
});
