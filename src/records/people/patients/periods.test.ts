/*
 * Checks how a patient's periods are picked by type and date range, how a single period is placed
 * in a range, and what an absence takes from its patient. The ranges are days of March 2024.
 */
import { expect, test } from "vitest";
import { eAbsenceReason } from "../../../codes/people/patients/eAbsenceReason.js";
import { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import { aPatient } from "../people.fixture.js";
import { Absence } from "./Absence.js";
import { CovidPositiveTest } from "./CovidPositiveTest.js";

/**
 * Months count from 0, so 2 is March. Null stays null and makes an open bound.
 */
const day = (date: number | null) => (date == null ? null : new Date(2024, 2, date));
const period = (start: number | null, end: number | null) =>
  Object.assign(new CovidPositiveTest(aPatient()), { StartDate: day(start), EndDate: day(end) });

test("the periods that share a day with a range are found, the earliest first", () => {
  const [inside, around, before, open, endsOnFirstDay] = [
    period(12, 14),
    period(1, 30),
    period(1, 9),
    period(null, 15),
    period(2, 10),
  ];
  const patient = aPatient({ PatientPeriods: [inside, around, before, open, endsOnFirstDay] });
  const type = ePatientPeriodType.CovidPositiveTest;
  // The range starts at 18:00 on the 10th, yet the period that ends that day is found, since hours
  // are dropped. The one that ends on the 9th is not. A period without a start sorts first.
  expect(patient.getDateRangePatientPeriods(type, new Date(2024, 2, 10, 18), day(20))).toEqual([
    open,
    around,
    endsOnFirstDay,
    inside,
  ]);
  // Without an end, only the period that runs to the 30th reaches the 16th or later.
  expect(patient.getDateRangePatientPeriods(type, day(16), null)).toEqual([around]);
  expect(aPatient().getDateRangePatientPeriods(type, null, null)).toEqual([]);
});

test("a period is in a range by one of its ends", () => {
  const first = period(1, 10);
  expect([first.isInPeriod(day(10)), first.isInPeriod(day(11))]).toEqual([true, false]);
  // The period from 1 to 10 ends within 5 to 20. It surrounds 2 to 8 but has neither end in it,
  // hence false; getDateRangePatientPeriods therefore asks the range as well.
  expect([first.isInPeriod(day(5), day(20)), first.isInPeriod(period(2, 8))]).toEqual([true, false]);
});

test.each([
  [[{}], true],
  [[], false],
  [undefined, null],
])("an absence of a patient with the timeline %j offers a transmission: %s", (Timeline, offered) => {
  expect(new Absence(aPatient({ Id: "p1", Timeline }))).toMatchObject({
    PatientId: "p1",
    patientName: "Marie Dupont",
    HasTimeline: offered,
    AddNodrelTransmission: offered,
  });
});

test("the text of a reason follows its label", () => {
  const absence = Object.assign(new Absence(), { Reason: eAbsenceReason.Other, ReasonText: "déménagement" });
  expect([absence.getFullReason(), new Absence().getFullReason()]).toEqual(["Autre (déménagement)", "Inconnu"]);
});
