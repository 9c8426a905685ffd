/*
 * Pins down the order that the comparer gives to mixed values, when two values count as the same,
 * how an object leads to its class, and how division rounds. The order is tested on ascending
 * lists, the rest on single cases.
 */
import { expect, test } from "vitest";
import { type Comparable, comparer, isSameValue } from "./comparer.js";
import { div, rest } from "./division.js";
import { getInstanceOf } from "./Type.js";

const day = (dayOfMonth: number) => new Date(2024, 0, dayOfMonth);

test.each<{ ascending: Comparable[] }>([
  { ascending: [null, -5, 0, 9, 10] },
  { ascending: [undefined, "", "10", "9", "B", "a", "ab", "z", "é"] },
  { ascending: [null, false, true] },
  { ascending: [null, new Date(-1), day(1), day(2)] },
])("$ascending is in ascending order", ({ ascending }) => {
  // Pairs are compared in both directions and with themselves: positions 0 and 2 must give -1, 2
  // and 0 give 1, and equal positions give 0.
  ascending.forEach((first, i) => {
    ascending.forEach((second, j) => {
      expect(comparer(first, second)).toBe(Math.sign(i - j));
    });
  });
});

test("dates are the same at the same instant, and never the same as a missing one", () => {
  expect([comparer(day(1), day(1)), isSameValue(day(1), day(1))]).toEqual([0, true]);
  expect([isSameValue(null, day(1)), isSameValue(day(1), day(2)), isSameValue(day(1), 5)]).not.toContain(true);
});

test("other values are the same loosely, objects by identity", () => {
  expect([isSameValue(5, "5"), isSameValue(null, undefined)]).toEqual([true, true]);
  expect([isSameValue({}, {}), isSameValue(null, 0), isSameValue("a", "A")]).not.toContain(true);
});

test("an object leads to its own class", () => {
  class Prescription {}
  class RenewedPrescription extends Prescription {}
  // The declared type is the base class, so the test passes only if the class is read from the
  // object at run time.
  const prescription: Prescription = new RenewedPrescription();
  expect(new (getInstanceOf(prescription))()).toBeInstanceOf(RenewedPrescription);
});

// The quotient is rounded down, not towards zero: 9 by -4 is -2.25, hence -3, and 9 - 12 leaves
// -3.
test.each([
  [9, 4, 2, 1],
  [-9, 4, -3, 3],
  [9, -4, -3, -3],
  [-9, -4, 2, -1],
  [7.5, 2, 3, 1.5],
])("%d by %d is %d and leaves %d", (dividend, divisor, q, r) => {
  expect([div(dividend, divisor), rest(dividend, divisor)]).toEqual([{ q, r }, r]);
});
