/*
 * Reads typed texts by lists of formats, and pins down what is filled in, what is refused and that
 * nothing rolls over into another day.
 */
import { expect, test } from "vitest";
import { dateNow } from "../../../foundation/objects/Values.js";
import { dateFormats } from "./DatePicker.js";
import { parseDate } from "./parseDate.js";

test.each(["01/03/2021", "1/3/2021", "01032021", "01/03/21", "010321"])("%s is the first of March 2021", (text) => {
  expect(parseDate(text, dateFormats)).toEqual(new Date(2021, 2, 1));
});

test("a date without its year is one of this year", () => {
  const date = new Date(dateNow().getFullYear(), 2, 1);
  expect(["01/03", "0103"].map((text) => parseDate(text, dateFormats))).toEqual([date, date]);
});

// The 29th of February fits a pattern but 2021 has no such day; "10321" has no separator to show
// which number lacks its zero.
test.each(["", "32/01/2024", "29/02/2021", "01/13/2021", "10321", "01/03/202", "01/03/2021x"])(
  "%j is no date",
  (text) => expect(parseDate(text, dateFormats)).toBeNull(),
);

test("a time doesn't carry over", () => {
  const read = (text: string) => parseDate(text, ["dd/MM/yyyy HH:mm"]);
  // Date.setHours(24) would give the next day's midnight, so the hour is refused first.
  expect([read("01/03/2021 9:05"), read("01/03/2021 24:00")]).toEqual([new Date(2021, 2, 1, 9, 5), null]);
});
