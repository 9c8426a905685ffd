/*
 * Checks rounding and the display of amounts, with random cents for the halves and tables for the
 * edge cases.
 */
import fc from "fast-check";
import { expect, test } from "vitest";
import { round, toCurrencyFormat } from "./amounts.js";

test("an amount that lies on half a cent goes up, though its stored form may lie below", () => {
  fc.assert(
    fc.property(fc.integer({ min: -1e9, max: 1e9 }), (cents) => {
      expect(round((cents * 10 + 5) / 1000, 2) === (cents + 1) / 100).toBe(true);
      expect(round(cents / 100, 2) === cents / 100).toBe(true);
    }),
  );
});

// 1.0049995 becomes 1.005 in the first stage and so 1.01, while 1.0049994 becomes 1.004999 and so
// 1. Negative halves also go up, towards zero.
test.each([
  [1.0049995, 2, 1.01],
  [0.1949995, 2, 0.2],
  [1.0049994, 2, 1],
  [-1.125, 2, -1.12],
  [8.325, 2, 8.33],
  [-2.5, undefined, -2],
  [1250, -2, 1300],
  [-1250, -2, -1200],
])("%d rounded to %d decimals is %d", (value, digits, rounded) => {
  expect(round(value, digits)).toBe(rounded);
});

// Rounding precedes grouping, so 999.999 gains its space as "1 000.00". `emptyIfZero` looks at the
// amount before rounding: 0.001 still shows as "0.00 €".
test.each<[text: string, ...Parameters<typeof toCurrencyFormat>]>([
  ["99 999.99 €", 99999.987],
  ["-2 500.50 €", -2500.5],
  ["1 000.00 €", 999.999],
  ["0.00 €", -0.004],
  ["0.00 €", 0.001, true],
  ["", 0, true],
  ["", null],
  ["5 000.456700", 5000.4567, false, 6, false],
])("%j is what users read for %d", (text, ...amount) => {
  expect(toCurrencyFormat(...amount)).toBe(text);
});
