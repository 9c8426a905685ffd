/*
 * Checks the text helpers of `Strings` against tables of inputs and results: dates, numbers,
 * names, addresses, markup and blank texts. Today is fixed in the shared configuration before each
 * test, because `toDate` picks the century of a two-digit year from it. Several helpers go
 * straight to `map`, which also passes an index, so they must not gain a second parameter that
 * reads it.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { globals } from "../../shared.js";
import { buildWithProperties } from "../model/Prototype.js";
import * as Strings from "./Strings.js";

beforeEach(() => {
  // The month counts from 0, so this is 1 June 2026. The limit for short years is then 2026 + 49 =
  // 2075: "75" gives 2075, "76" gives 1976.
  globals.KelmConfig.dateNow = new Date(2026, 5, 1);
});
afterEach(() => {
  globals.KelmConfig.dateNow = null;
});

// Only a day beyond the month's end becomes the first. Day 0 reaches the `Date` constructor, which
// steps back to the last day of the month before: "00/03/1950" gives 28 February. Short years
// count from 1900 whatever today is, and 1900 had no 29 February.
test.each([
  [null, 1899, 12, 31],
  ["01/19/1930", 1930, 1, 1],
  ["33/01/1930", 1930, 1, 1],
  ["29/02/1931", 1931, 2, 1],
  ["00/03/1950", 1950, 2, 28],
  ["00/00/1930", 1929, 12, 31],
  ["29/02/84", 1984, 2, 29],
  ["29/02/00", 1900, 2, 1],
])("the birth date %s of a card counts as %d-%d-%d", (text, year, month, day) => {
  expect(Strings.toRealDate(text)).toEqual(new Date(year, month - 1, day));
});

// Month 13 is cut to December, but month 0 becomes index -1, which is December of the year before.
test.each([
  ["1/2/3", 2003, 2, 1],
  ["31/02/2021", 2021, 2, 28],
  ["15/13/2020", 2020, 12, 15],
  ["15/00/2020", 2019, 12, 15],
  ["10/10/75", 2075, 10, 10],
  ["10/10/76", 1976, 10, 10],
])("the keyed-in date %s is %d-%d-%d", (text, year, month, day) => {
  expect(Strings.toDate(text)).toEqual(new Date(year, month - 1, day));
});

test("texts that are no dates are refused", () => {
  expect(() => Strings.toRealDate("1/6/1985")).toThrow(
    'Impossible de construire une date à partir de "1/6/1985". Format',
  );
  // `toDate` puts no line break after the text, so the one expected here comes from the exception
  // class.
  for (const text of ["10/10", "10/ab/2020"]) {
    expect(() => Strings.toDate(text)).toThrow(`Impossible de construire une date à partir de ${text}\n`);
  }
  const texts = ["29/02/2024", "29/02/2023", "01/13/2020", "00/01/2020", "10/10", "01/ab/2020"];
  expect(texts.filter(Strings.isValidDate)).toEqual(["29/02/2024"]);
});

// An undefined flag and a false one differ for "00/05/85": the check for zeros reads a short year
// with false, but finds no date at all with undefined.
test.each([
  ["12/05/1985", false, true, false],
  ["00/05/1985", true, false, true],
  ["12/05/85", true, true, false],
  ["00/05/85", false, false, true],
  ["00/05/85", undefined, false, false],
  ["12/05/85", false, false, false],
  ["12/05/0000", true, false, true],
  [null, true, false, false],
])("birth date %s, short years allowed: %j, is valid: %j, holds zeros: %j", (text, free, isValid, hasZeros) => {
  expect(Strings.isBirthdayDateValid(text, free)).toBe(isValid);
  expect(Strings.isBirthdayDateContainsZeros(text, free)).toBe(hasZeros);
});

test("numbers are shown in groups", () => {
  expect(["751234567", "75123"].map(Strings.formattedInvoicingNumber)).toEqual(["75 1 23456 7", "75123"]);
  expect(Strings.formattedSSN("185057512345678")).toBe("1 85 05 75 123 456 78");
  const phones = ["06.12.34.56.78", " 06 12 34 56 78", "+33 612345678", "  ", null].map(Strings.formatPhone);
  const pairs = "06\u00a012\u00a034\u00a056\u00a078";
  expect(phones).toEqual([pairs, pairs, "+33 612345678", "", ""]);
});

test("names of people and practices", () => {
  expect([Strings.getFullName("DUPONT", "marie"), Strings.getFullName(null, "marie")]).toEqual([
    "Dupont Marie",
    "Marie",
  ]);
  // Two spaces enclose an empty word, which still gets its point: "A..B".
  expect(["jean paul", "a  b", " "].map(Strings.getInitiales)).toEqual(["J.P", "A..B", ""]);
  expect([" été ", "le"].map(Strings.upperFirstAndTrim)).toEqual(["Été", "le"]);
  const offices = [
    ["", "750000000"],
    [null, "756000000"],
    ["Cabinet", "750000000"],
    [" ", ""],
  ] as const;
  expect(offices.map(([name, number]) => Strings.getOfficeName(name, number))).toEqual([
    "Établissement",
    "Libéral",
    "Cabinet",
    " ",
  ]);
  const lists = [["a", "b", "c"], ["a", "b"], ["a"], [], null];
  expect(lists.map(Strings.joinWithLastElementDifferentSeparator)).toEqual(["a, b et c", "a et b", "a", "", ""]);
});

test("accountancy addresses lose their user and year", () => {
  // Only the end of the address is compared, since its beginning comes from the configuration.
  const url = Strings.buildComptaUrl("A.B", 2021, 2, true);
  expect(url).toMatch(/\/Compta\/A\.B\/2021-2$/);
  expect(Strings.removeComptaInfosFromUrl(`${url}/Journal`)).toMatch(/\/Compta\/Journal$/);
  expect(Strings.removeComptaInfosFromUrl("/Patient/ABC/2021")).toBe("/Patient/ABC/2021");
});

test("markup and patterns are escaped", () => {
  // The text already holds an entity, whose "&" is encoded again, and "[1]*", which would be a
  // repeated character class if it were not escaped.
  const text = `<a href="x">l'&amp;</a> [1]*`;
  expect(Strings.htmlEncode(text)).toBe("&lt;a href=&quot;x&quot;&gt;l&#39;&amp;amp;&lt;/a&gt; [1]*");
  expect(text).toMatch(new RegExp(`^${Strings.escapeForRegex(text)}$`));
  expect([Strings.deletehtmlTag("<b>a</b> <> b<br"), Strings.deletehtmlTag(null)]).toEqual(["a <> b", ""]);
});

// `Comment` is declared as a string but holds a date here, which has no `trim`; the type must be
// tested first.
test("a comment that a rebuild made a date is not blank", () => {
  const { Comment } = buildWithProperties(
    { Comment: "2024-03-05" },
    class {
      Comment = "";
    },
  );
  expect([Comment, "a", " \n", null, undefined].map(Strings.isNullOrWhiteSpace)).toEqual([
    false,
    false,
    true,
    true,
    true,
  ]);
});
