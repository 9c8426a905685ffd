/*
 * Checks how PlanningSlotParameter turns the server's times into dates and back into texts, and
 * which problem its form reports first. Records are built from a valid set of hours with a few
 * values replaced, so a reported problem comes from the replaced values.
 */
import { expect, test } from "vitest";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { PlanningSlotParameter } from "./PlanningSlotParameter.js";
import { newPractice, verdict } from "./settings.fixture.js";

const usualDay = {
  WorkDayStart: "07:00:00",
  WorkDayEnd: "20:00:00",
  MorningStart: "08:00:00",
  AfternoonStart: "13:30:00",
  EveningStart: "18:00:00",
};
/**
 * Building through buildWithProperties makes the texts go through the conversion to dates that the
 * first test looks at.
 */
const slots = (times: object) => buildWithProperties({ ...usualDay, ...times }, PlanningSlotParameter);

test("times come to the current day and leave as texts; a missing one stays null", () => {
  const { config, request } = newPractice();
  config.dateNow = new Date(2024, 2, 11);
  // The three values differ in kind: a bare time goes to the configured day, a full date of the
  // current year keeps its day, and null stays null.
  const record = slots({ WorkDayStart: "07:05:42", MorningStart: "2024-01-02T08:00:00", EveningStart: null });
  expect(record.WorkDayStart).toEqual(new Date(2024, 2, 11, 7, 5, 42));
  expect(record.MorningStart).toEqual(new Date(2024, 0, 2, 8));

  // The texts sent hold hours and minutes only: 07:05:42 leaves as 07:05:00, and the 2 January of
  // MorningStart is dropped.
  record.save(() => {});
  expect(request()).toMatchObject({
    url: "Parameter/SavePlanningSlotParameter",
    params: { _parameter: { ...usualDay, WorkDayStart: "07:05:00", EveningStart: null } },
  });
});

// Where two values are wrong, the expected text shows which rule comes first. With the afternoon
// and the evening both at 07:00, their equality is reported before the afternoon's being earlier
// than the morning's 08:00.
test.each([
  [{}, "valid"],
  [{ MorningStart: "05:00:00" }, "valid"],
  [{ MorningStart: null, WorkDayEnd: null }, "MorningStart: Horaires des tournées"],
  [{ WorkDayEnd: "07:00:00" }, "WorkDayStart: Horaires de la journée de travail"],
  [{ WorkDayEnd: "06:00:00", EveningStart: null }, "WorkDayEnd: Horaires de la journée de travail"],
  [{ EveningStart: null }, "EveningStart: Horaires des tournées"],
  [{ AfternoonStart: "08:00:00" }, "AfternoonStart: Horaires des tournées"],
  [{ AfternoonStart: "07:00:00", EveningStart: "07:00:00" }, "EveningStart: Horaires des tournées"],
  [{ EveningStart: "2024-12-31T12:00:00" }, "EveningStart: Horaires des tournées"],
])("the form with %j", (times, expected) => {
  // With 2024 as the current year, 31 December keeps its date, and its 12:00 must still count as
  // earlier than the afternoon's 13:30.
  newPractice().config.dateNow = new Date(2024, 2, 11);
  expect(verdict(slots(times))).toBe(expected);
});
