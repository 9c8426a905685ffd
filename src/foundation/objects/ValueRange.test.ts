/*
 * Checks which values a range holds and when one range counts as lying in another. The helper
 * builds number ranges from two nullable bounds, and the tables pair them with their expected
 * answers.
 */
import { expect, test } from "vitest";
import { DateRange } from "./DateRange.js";
import { ValueRange } from "./ValueRange.js";

const range = (min: number | null, max: number | null) => new ValueRange(min, max);

test.each([
  [range(1, 5), [1, 5], [0, 6, null]],
  [range(null, 5), [-9, 5, null], [6]],
  [range(null, null), [0, null], []],
])("%j holds its bounds, and null where it is open", (tested, inside, outside) => {
  // The outside values are filtered too, so one that wrongly passes shows up as a surplus entry.
  expect([...inside, ...outside].filter((value) => tested.isBetween(value))).toEqual(inside);
});

test("a date range counts the time of day", () => {
  // Both bounds are midnight, so ten o'clock on that same day lies past the upper one.
  const day = new Date(2020, 0, 6);
  const range = new DateRange(day, day);
  expect([new Date(2020, 0, 6), new Date(2020, 0, 6, 10)].map((date) => range.isBetween(date))).toEqual([true, false]);
});

test.each([
  [range(3, 5), range(1, 10), true],
  [range(1, 10), range(3, 5), false],
  [range(1, 4), range(3, 5), true],
  [range(null, 2), range(3, null), false],
  [range(6, null), range(null, 5), false],
  [range(null, null), range(1, 5), false],
  [range(1, 5), range(null, null), true],
  [range(null, 1), range(null, 9), true],
])("%j in %j: %s", (first, second, expected) => {
  expect(first.isInRange(second)).toBe(expected);
  // Passing the bounds separately must give the same answer as passing the range.
  expect(first.isInRange(second.min, second.max)).toBe(expected);
});
