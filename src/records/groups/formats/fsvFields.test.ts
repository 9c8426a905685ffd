/*
 * Checks the helpers that turn values into fixed-format fields and back. Most cases are tables of
 * arguments and expected text, called with the optional arguments left out where the defaults are
 * meant.
 */
import { expect, test } from "vitest";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { getCotationPrice } from "../../acts/CotationHelper.js";
import * as fields from "./fsvFields.js";

const { getFsvFieldValueString, toFsvDate, fsvDateToDate } = fields;

// 0.3 - (0.1 + 0.2) is a hair below zero but rounds to zero hundredths, so it gives "000". Only an
// exact 0 is left empty by the last flag: 0.004 rounds to 0 and is still written "000".
test.each<[Parameters<typeof getFsvFieldValueString>, string]>([
  [[7, 3], "007"],
  [[" 7 ", 3], "7  "],
  [["", 4], "    "],
  [[5], "5"],
  [[123, 2], "123"],
  [["ABC", 2], "ABC"],
  [[getCotationPrice(1, 3.15, 1.5), 8, true], "00000473"],
  [[0.1 + 0.2, 3, true], "030"],
  [[1.005, 3, true], "100"],
  [[0.3 - (0.1 + 0.2), 3, true], "000"],
  [[0, 7, true, true], ""],
  [[0.004, 3, true, true], "000"],
])("%j is written %j", (call, text) => {
  expect(getFsvFieldValueString(...call)).toBe(text);
});

// -0.01 is refused because it is still -1 after rounding to hundredths; the last row fails on its
// width alone.
test.each([
  [null, 2],
  [undefined, 2],
  [Number.NaN, 2],
  [-0.01, 2],
  [1, 0],
])("%s at the width %s is refused", (value, width) => {
  expect(() => getFsvFieldValueString(value, width, true)).toThrow(ArgumentException);
});

test("a field that may be missing is empty for no value and for None, but not for 0", () => {
  expect([null, -1, 0].map((value) => fields.toOptionalField(value, 2))).toEqual(["", "", "00"]);
});

test("numbers are read back, a blank as 0", () => {
  expect([fields.toNumber("0001250", true), fields.toNumber("060"), fields.toNumber("  ", true)]).toEqual([
    12.5, 60, 0,
  ]);
});

// The time is dropped, so 15:40 ends in "0000". Birth dates as text may have day 00 or month 13.
test.each<[Parameters<typeof toFsvDate>, string]>([
  [[new Date(2013, 7, 22, 15, 40)], "201308220000"],
  [["00/13/1990"], "199013000000"],
  [[""], ""],
  [[null, true], ""],
  [[null, false], "000000000000"],
  [[emptyDate()], "        0000"],
])("the date %j is written %j", (call, text) => {
  expect(toFsvDate(...call)).toBe(text);
});

// Months of a Date count from 0, so 7 is August. Ten characters are too few for a time, and the
// hour 15 is ignored.
test.each([
  ["201308221540", new Date(2013, 7, 22, 15, 40)],
  ["2013082215", new Date(2013, 7, 22)],
  ["000000000000", null],
  ["", null],
])("the date field %j is read", (field, date) => {
  expect(fsvDateToDate(field, true)).toEqual(date);
});

test("a birth date keeps its digits, a line has four, and an invoicing number is grouped if it is whole", () => {
  expect(fields.fsvDateToDatePatient("199013000000")).toBe("00/13/1990");
  expect(fields.getPrestationNumber({ LineNumber: 3 })).toBe("0003");
  expect(["756123451", "7561"].map(fields.formatInvoicingNumber)).toEqual(["75 6 12345 1", "7561"]);
});
