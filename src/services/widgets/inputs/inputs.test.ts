/*
 * Runs the plain functions behind the fields on texts and values alone, so no field has to be
 * built.
 */
import { expect, test } from "vitest";
import { applyMask } from "./maskedText.js";
import { toPhoneText } from "./phoneInput.js";
import { isRadioChecked, type MemberType, readRadio } from "./radio.js";

test.each([
  ["0612345678", "06 12 34 56 78"],
  ["+33612345678", "+33 6 12 34 56 78"],
  ["+590690123456", "+590 6 90 12 34 56"],
  ["00262692123456", "00262 6 92 12 34 56"],
  ["+4915112345678", "+4915112345678"],
])("the stored number %s shows as %s", (phone, text) => {
  // The last number has 13 digits and its mask only 11 places, so it comes back unmasked.
  expect(toPhoneText(phone)).toBe(text);
});

test("a mask drops what doesn't fit, and ends with the text", () => {
  // In "12/" the slash waits for a digit that never comes, so it isn't written.
  expect(["12x3", "12/", "123456"].map((text) => applyMask(text, "00/00"))).toEqual(["12/3", "12", "12/34"]);
});

class Tour {}

test.each<[string, MemberType, unknown]>([
  ["0", Number, 0],
  ["false", Boolean, false],
  ["null", Boolean, null],
  ["1", String, "1"],
  ["new", Tour, expect.any(Tour)],
  ["null", Tour, null],
])("the radio button %s gives the value that checks it", (text, Type, expected) => {
  const value = readRadio(text, Type);
  // Reading and checking must agree, also for 0, false and null, which a test for truthiness would
  // lose.
  expect([value, isRadioChecked(text, value, Type)]).toEqual([expected, true]);
});

test.each<[string, MemberType]>([
  ["1+1", Number],
  ["1", Boolean],
  ["other", Tour],
])("the text %s is no value of its type", (text, Type) => {
  expect(() => readRadio(text, Type)).toThrow(`type ${Type.name}`);
});
