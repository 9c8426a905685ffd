/*
 * Checks that a flag helper splits a combined number into its choices, while its choice list stays
 * in ascending order.
 */
import { expect, test } from "vitest";
import { chooseBy } from "./chooseBy.js";
import { flagEnumHelper } from "./flagEnumHelper.js";

enum Reminder {
  Never = 0,
  HourBefore = 1,
  DayBefore = 2,
  WeekBefore = 4,
}

const helper = flagEnumHelper(
  Reminder,
  chooseBy("Reminder", {
    [Reminder.Never]: "jamais",
    [Reminder.HourBefore]: "1 heure avant",
    [Reminder.DayBefore]: "la veille",
    [Reminder.WeekBefore]: "1 semaine avant",
  }),
);

// 5 is 4 + 1, so `DayBefore` is left out. -1 has all its bits set and would match each flag but 0
// if the helper didn't ask for a positive value.
test.each([
  [0, []],
  [-1, []],
  [5, ["1 semaine avant", "1 heure avant"]],
  [7, ["1 semaine avant", "la veille", "1 heure avant"]],
])("%i is split into its flags, the largest first", (value, texts) => {
  expect(helper.getDataSourceFromValue(value).map(({ text }) => text)).toEqual(texts);
});

test("the choice list keeps the enumeration's order", () => {
  expect(helper.dataSource().map(({ value }) => value)).toEqual([0, 1, 2, 4]);
  expect(helper.getMaxValue()).toBe(4);
});
