/*
 * Checks how flags, numbers and addresses are read from text, and what is refused or becomes 0.
 */
import { expect, test } from "vitest";
import { isEmail, isInteger, toBoolean, toFloat, toInteger } from "./conversions.js";

// "null" is compared before the case is lowered, so "NULL" is refused although "TRUE" passes.
test("flags are read in the forms that peers write, and nothing else passes for one", () => {
  expect(["TRUE", "False", "1", "0", "null"].map(toBoolean)).toEqual([true, false, true, false, null]);
  for (const text of ["NULL", "yes", "", " 1"]) {
    expect(() => toBoolean(text)).toThrow("La valeur String ne peut être convertie en Boolean");
  }
});

// Reading stops at the first character that does not fit: "0x10" gives 0 and "3,5" gives 3.
test("numbers are read as far as they go, and 0 stands for none", () => {
  expect(["  -42abc", "3.9", "0x10", "-", ""].map(toInteger)).toEqual([-42, 3, 0, 0, 0]);
  expect(["1.5e3x", ".5", "3,5", "1e", "Infinity", "abc"].map(toFloat)).toEqual([1500, 0.5, 3, 1, 0, 0]);
});

test("digits and addresses are recognised", () => {
  expect(["007", "-1", "1.0", "", "1 "].map(isInteger)).toEqual([true, false, false, false, false]);
  expect(["a@b.c", "Dr Roux <a@b.c>", "a@.c", "@b.c", "a@b c.d"].map(isEmail)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
});
