import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { globals } from "../../shared.js";
import { dateNow, dateTimeNow, daysInMonth, emptyDate } from "../objects/Values.js";
import * as Dates from "./Dates.js";

const date = (text: string) => new Date(text.includes("T") ? text : `${text}T00:00`);

beforeEach(() => {
  vi.useFakeTimers({ now: date("2026-05-20T10:15:30") });
});
afterEach(() => {
  vi.useRealTimers();
  globals.KelmConfig.dateNow = null;
});

test("the host may fix the day, and the device adds the time of day", () => {
  expect(dateNow()).toEqual(date("2026-05-20"));
  globals.KelmConfig.dateNow = date("2024-03-05T14:30");
  expect([dateNow(), dateTimeNow()]).toEqual([date("2024-03-05"), date("2024-03-05T10:15:30")]);
});

test("null and the empty date are missing", () => {
  expect([null, emptyDate(), date("1899-12-31T00:01")].map(Dates.isNullOrEmpty)).toEqual([true, true, false]);
  expect([Dates.getDefaultDateText(emptyDate()), Dates.getDefaultDateText(null)]).toEqual(["", ""]);
});

test("null comes before every date", () => {
  const [early, late] = [date("2024-01-01"), date("2024-01-02")];
  expect([Dates.min(late, early), Dates.max(late, early)]).toEqual([early, late]);
  expect([Dates.min(early, null), Dates.max(early, null), Dates.max(null, null)]).toEqual([null, early, null]);
  expect([Dates.compare(null, undefined), Dates.compare(null, early) < 0]).toEqual([0, true]);
});

test.each([
  ["2024-03-15T08:00", "2024-03-15T14:00", null, true],
  ["2024-03-15T18:00", null, "2024-03-15T14:00", true],
  ["2024-03-14", "2024-03-15", null, false],
  ["2024-03-16", "2024-03-01", "2024-03-15", false],
  ["2024-03-10", "1899-12-31T08:00", "1899-12-31", true],
  [null, "2024-03-15", "2024-03-15", true],
])("%s between %s and %s: %s", (day, begin, end, result) => {
  const [dayDate, beginDate, endDate] = [day, begin, end].map((text) => text && date(text)) as (Date | null)[];
  expect(Dates.isBetween(dayDate, beginDate, endDate)).toBe(result);
});

test("periods overlap when they share a day, also when one lies within the other", () => {
  const period = (begin: string, end: string) => ({ begin: date(begin), end: date(end) });
  const january = period("2024-01-01", "2024-01-31");
  const areApart = (other: typeof january) =>
    [[january], [other]].map((first, i, both) =>
      Dates.isValidPeriodOverlap(
        first,
        both[1 - i] ?? [],
        (p) => p.begin,
        (p) => p.end,
      ),
    );
  expect(areApart(period("2024-02-01", "2024-02-02"))).toEqual([true, true]);
  expect(areApart(period("2024-01-10", "2024-01-11"))).toEqual([false, false]);
  expect(areApart(period("2024-01-31", "2024-02-11"))).toEqual([false, false]);
});

test.each([
  ["1930-01-24", "2020-01-24", "90 ans"],
  ["2021-02-20", "2024-02-10", "36 mois"],
  ["2023-01-15", "2023-04-10", "3 mois"],
  ["2023-03-01", "2023-04-20", "7 semaines"],
  ["2023-04-01", "2023-04-08", "1 semaine"],
  ["2023-04-01", "2023-04-05", "4 jours"],
  ["2023-04-01", "2023-04-01", "0 jour"],
])("who is born on %s is on %s aged %s", (birthday, refDate, text) => {
  expect(Dates.getAgeText(date(birthday), date(refDate))).toBe(text);
});

test("calendar counts", () => {
  const leapDay = date("2000-02-29");
  expect(["2001-02-28", "2001-03-01"].map((text) => Dates.getAge(leapDay, date(text)))).toEqual([0, 1]);
  expect([1900, 2000, 2023, 2024].filter(Dates.isLeapYear)).toEqual([2000, 2024]);
  expect([Dates.dayOfYear(date("2024-01-01")), Dates.dayOfYear(date("2024-12-31T23:59"))]).toEqual([1, 366]);
  expect([Dates.getDays(date("2024-01-01"), date("2025-01-01")), daysInMonth(2024, 1)]).toEqual([366, 29]);
  expect([5, 29, 30].map(Dates.getYearWithCentury)).toEqual([2005, 2029, 1930]);
});

test("texts of dates and periods", () => {
  const [december, january, march] = [date("2023-12-20"), date("2024-01-05T08:05"), date("2024-03-05")];
  expect(Dates.getFullLittleDateTimeText(january)).toBe("05/01/24 à 08:05");
  expect(Dates.getUnambiguousPeriodText(january, march)).toBe("05/01 - 05/03/24");
  expect(Dates.getUnambiguousPeriodText(december, january, " au ")).toBe("20/12/23 au 05/01/24");
  expect(Dates.getUnambiguousPeriodText(january, emptyDate())).toBe("");
  expect([Dates.getMonthNameByNumber(8), Dates.getMonthNameByNumber(2, true)]).toEqual(["Aout", "Fév."]);
});

test("an interval has clock parts and a whole length", () => {
  const begin = date("2024-01-05T08:05");
  expect(Dates.getInterval(begin, date("2024-01-06T09:10"))).toEqual({ hours: 1, minutes: 5, totalMinutes: 1505 });
  expect(Dates.getInterval(null, null)).toBeNull();
});

test("days from the host are local days, and instants keep their zone", () => {
  expect(Dates.getDatesFromStringArray(["2024-03-05", "2024-03-04T23:00:00.000Z"])).toEqual([
    date("2024-03-05"),
    new Date(Date.UTC(2024, 2, 4, 23)),
  ]);
});

test("a countdown shows one second less at each call, and ends at zero", () => {
  const calls: unknown[][] = [];
  const start = (limit: string) => Dates.createCountdownFromNow(date(limit), (...left) => calls.push(left.slice(0, 4)));
  start("2026-05-21T10:15:31");
  vi.advanceTimersByTime(2000);
  expect(calls).toEqual([
    [1, 0, 0, 0],
    [0, 23, 59, 59],
  ]);
  vi.advanceTimersByTime(2 * 86_400_000);
  expect([calls.length, calls.at(-1), vi.getTimerCount()]).toEqual([86_401, [0, 0, 0, 0], 0]);
  expect(start("2026-05-20T10:15:29")).toBeNull();
});
