/*
 * Pins down the one form in which identifiers are stored, the judging of secondary end points, and
 * which texts are refused as a convention key.
 */
import { expect, test } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import * as AmcHelper from "./AmcHelper.js";

const { None, Single, Separate } = AmcManagementType;

// Zeros alone become an empty text, null stays null, and an eleven-character code comes back
// uncut.
test.each([
  [" 40712 ", "0000040712"],
  ["abc", "0000000ABC"],
  ["0000000000", ""],
  ["", ""],
  [null, null],
  ["12345678901", "12345678901"],
])("the AMC number %j is stored as %j", (code, expected) => {
  expect(AmcHelper.formatAmcCode(code)).toBe(expected);
});

// In separate management only a numeric code is padded: "7" becomes "007", while "A1" is just
// trimmed and upper-cased.
test.each([
  ["7", Separate, "007"],
  [" a1 ", Separate, "A1"],
  ["000", Separate, ""],
  ["  ", Separate, ""],
  ["40712", Separate, "40712"],
  ["011", Single, "000000011"],
  [" a ", None, " a "],
])("the secondary end point %j of management %i is stored as %j", (value, management, expected) => {
  expect(AmcHelper.formatSecondaryEndPoint(value, management)).toBe(expected);
});

// A null fault means valid. The value is judged as given, so "a" fails where "A" would pass.
test.each([
  ["013?9?56?", Single, null],
  ["", Single, null],
  ["01751000", Single, "2 chiffres suivis de 7"],
  ["A1", Single, "code du régime"],
  ["1", Single, "code du régime"],
  ["B0", Separate, null],
  ["001", None, null],
  ["   ", Separate, null],
  ["4071", Separate, "dépasser 3 caractères"],
  ["1B", Separate, "doit être composé"],
  ["a", Separate, "doit être composé"],
])("the secondary end point %j of management %i has the fault %j", (value, management, fault) => {
  expect(AmcHelper.validateSecondaryEndPoint(value, management)).toEqual(
    fault ? { success: false, errorMessage: expect.stringContaining(fault) } : { success: true },
  );
});

// A key has 35 characters, so one too few and one too many are both refused.
test.each([null, "6".repeat(34), "6".repeat(36)])("%j is no convention key", (key) => {
  expect(AmcHelper.parseConventionCompositKey(key)).toBeNull();
});
