import { expect, test } from "vitest";
import { addDays, addMonths, addYears, datePart, equalsDatePart, isEmptyDate, toTime } from "./arithmetic.js";
import { formatDate } from "./formatDate.js";

const day = (text: string, time = "10:30") => new Date(`${text}T${time}`);

test.each([
  ["2018-07-31", 7, "2019-02-28"],
  ["2020-01-31", 1, "2020-02-29"],
  ["2019-03-31", -1, "2019-02-28"],
  ["2019-04-30", 1, "2019-05-30"],
  ["2019-01-15", -13, "2017-12-15"],
])("%s and %d months is %s, at the same time of day", (from, months, to) => {
  expect(addMonths(day(from), months)).toEqual(day(to));
});

test("years and days carry over, and leave the given date alone", () => {
  const leapDay = day("2016-02-29");
  expect([addYears(leapDay, 1), addYears(leapDay, 4)]).toEqual([day("2017-02-28"), day("2020-02-29")]);
  expect([addDays(day("2018-12-31"), 1), addDays(day("2016-03-01"), -1)]).toEqual([day("2019-01-01"), leapDay]);
  expect(leapDay).toEqual(day("2016-02-29"));
});

test("days and times compare apart from each other", () => {
  const [morning, evening] = [day("2013-06-13", "08:05"), day("2013-06-13", "23:59")];
  expect([equalsDatePart(morning, evening), equalsDatePart(morning, addMonths(morning, 1))]).toEqual([true, false]);
  expect(equalsDatePart(morning, null)).toBe(false);
  expect(toTime(morning)).toEqual(toTime(addDays(morning, 400)));
  expect([toTime(datePart(morning)), toTime(morning)].map(isEmptyDate)).toEqual([true, false]);
  expect(formatDate(toTime(morning), "HH:mm")).toBe("08:05");
});
