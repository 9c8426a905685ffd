import { expect, test } from "vitest";
import { areConsecutives, getHourText } from "./DateHelper.js";
import { formatDate, toFsvDateString, toFsvDateTimeString } from "./formatDate.js";
import { getDayLabel, getMonthLabel } from "./labels.js";

const date = new Date(2013, 5, 3, 13, 5, 9);

test.each([
  ["dd/MM/yyyy' à 'HH'h'mm", "03/06/2013 à 13h05"],
  ["dddd d MMM, ddd dd/MM/yy", "Lundi 3 Juin, Lun. 03/06/13"],
  ["'le 'dd", "le 03"],
  ["dd''MM''yyyy'", "03062013"],
  ["h:m:s hh:mm:ss H", "1:5:9 01:05:09 13"],
  ["d/M ddddd MMMM yyy", "3/M Lundi3 JuinM 13y"],
])("%j gives %j", (mask, text) => {
  expect(formatDate(date, mask)).toBe(text);
});

test("a missing date leaves blanks where fields have a fixed width", () => {
  const missing = new Date(1899, 11, 31, 0, 0, 0, 1);
  expect(formatDate(missing, "dd/MM/yyyy")).toBe("  /  /    ");
  expect(formatDate(missing, "dddd d MMM HH:mm")).toBe("   00:00");
  expect([toFsvDateString(missing), toFsvDateTimeString(missing)]).toEqual(["        0000", "        0000"]);
});

test("SESAM-Vitale dates have twelve characters, and a birth date may be no real date", () => {
  expect([toFsvDateString(date), toFsvDateTimeString(date)]).toEqual(["201306030000", "201306031305"]);
  expect([toFsvDateString("00/13/1980"), toFsvDateString("")]).toEqual(["198013000000", "0000"]);
});

test("labels go by date or index", () => {
  expect([getDayLabel(7), getDayLabel(0), getMonthLabel(date), getMonthLabel(12)]).toEqual([
    "Dimanche",
    "Dimanche",
    "Juin",
    null,
  ]);
});

test("hours and orders of dates", () => {
  expect(getHourText(date)).toBe("13h05");
  const later = new Date(date.getTime() + 1);
  expect([[], [date, new Date(date), later], [later, date]].map(areConsecutives)).toEqual([true, true, false]);
});
