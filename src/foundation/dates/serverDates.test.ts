import fc from "fast-check";
import { afterEach, expect, test } from "vitest";
import { globals } from "../../shared.js";
import { emptyDate } from "./arithmetic.js";
import { formatDate } from "./formatDate.js";
import { toAnyDate } from "./serverDates.js";

afterEach(() => {
  globals.KelmConfig.isInHtml = false;
});

test.each([
  ["/DtoS(2013-06-13)/", new Date(2013, 5, 13)],
  ["/DtoS(1900-01-01)/", new Date(1900, 0, 1)],
  ["/DtoS(0001-01-01)/", new Date(1899, 11, 31)],
  ["/TtoS(2013-06-13-01-40-25)/", new Date(2013, 5, 13, 1, 40, 25)],
  ["/TtoS(2013-06-13-01-40-25-120)/", new Date(2013, 5, 13, 1, 40, 25, 120)],
  ["/TtoS(0001-01-01-10-30-00)/", new Date(1901, 0, 1, 10, 30)],
  ["/Date(-1500+0100)/", new Date(-1500)],
  ["2018-11-01T00:00:00.000Z", new Date(2018, 10, 1)],
  ["2013-06-13T01:40:25.5+02:00", new Date(2013, 5, 13, 1, 40, 25, 500)],
  ["2013-06-13T01:40:25.1239999Z", new Date(2013, 5, 13, 1, 40, 25, 123)],
  ["2013-06-13T01:40:25Z", new Date(2013, 5, 13, 1, 40, 25)],
  ["0001-01-01T10:30:00", new Date(1901, 0, 1, 10, 30)],
  ["2013-06-13", new Date(2013, 5, 13)],
])("%s is the date %s", (text, date) => {
  expect(toAnyDate(text)).toEqual(date);
});

test.each(["", "Bonjour", "13/06/2013", "2024-01-05 pansement refait", "2024-01-05T08:30:00 vu", "/DtoS()/"])(
  "%j stays a text",
  (text) => {
    expect(toAnyDate(text)).toBeNull();
  },
);

test.each([emptyDate().toISOString(), "1899-12-30T23:50:39.000Z", "1899-12-31T04:06:08.000Z", "1899-12-30T20:18:08Z"])(
  "%s is the empty date, as a phone writes it",
  (text) => {
    expect(toAnyDate(text)).toEqual(emptyDate());
  },
);

test("a time on the day of the empty date stays that time", () => {
  expect(toAnyDate("1899-12-31T04:30:00.000Z")).toEqual(new Date(1899, 11, 31, 4, 30));
});

test("any local time comes back as it was written", () => {
  const dates = fc.date({ min: new Date(1901, 0, 1), max: new Date(9999, 0, 1), noInvalidDate: true });
  const masks = fc.constantFrom("'/TtoS('yyyy-MM-dd-HH-mm-ss')/'", "yyyy-MM-ddTHH:mm:ss", "yyyy-MM-dd");
  fc.assert(
    fc.property(dates, masks, (date, mask) => {
      const text = formatDate(date, mask);
      const read = toAnyDate(text);
      expect(read && formatDate(read, mask)).toBe(text);
    }),
  );
});

test("a day alone is a date on phones only", () => {
  globals.KelmConfig.isInHtml = true;
  expect(toAnyDate("2013-06-13")).toBeNull();
  expect(toAnyDate("2013-06-13T10:00:00")).toEqual(new Date(2013, 5, 13, 10));
});
