/*
 * Checks how the editable rhythm reads a treatment's intervals, describes them in French and
 * writes them back. The configuration is built from a prescription and a treatment, so its
 * constructor does the reading in these cases. The later ones load another rhythm into a live
 * configuration and feed it values that must be refused.
 */
import { expect, it } from "vitest";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { anInterval, aPrescription, aTreatment, march } from "../prescriptions.fixture.js";
import type { Treatment } from "./Treatment.js";
import type { TreatmentInterval } from "./TreatmentInterval.js";
import { TreatmentIntervalConfig } from "./TreatmentIntervalConfig.js";

const { AllDays, IntervalInDays, WeekDays, CalendarDates } = CareIntervalType;

const configOf = (TreatmentIntervals: TreatmentInterval[], values: Partial<Treatment> = {}) =>
  new TreatmentIntervalConfig(aPrescription(), aTreatment({ TreatmentIntervals, ...values }));
const days = (...numbers: (number | null)[]) =>
  numbers.map((PassingDayOfWeek) => anInterval(WeekDays, { PassingDayOfWeek }));
/**
 * The Id keeps the position in the argument list, which shows after sorting where each date came
 * from.
 */
const dates = (...list: Date[]) =>
  list.map((PassingDate, i) => anInterval(CalendarDates, { PassingDate, Id: `i${i}` }));

// The deleted first interval must not decide the rhythm. Days are named from Monday on, so 0, 3, 1
// ends with Sunday. A null day has to be dropped while reading, since the checked days refuse it.
// Dates are sorted, the short form gives the year just where it changes from the date before, and
// a fifth date becomes dots.
it.each([
  [[], "« non précisé »", "« non précisé »"],
  [[anInterval(WeekDays, { isDeleted: true }), anInterval(AllDays)], "tous les jours", "tous les jours"],
  [[anInterval(IntervalInDays, { IntervalInDays: 3 })], "tous les 3 jours", "tous les 3 jours"],
  [days(0, 3, 1), "tous les lundis, mercredis, dimanches", "lun, mer, dim"],
  [days(null), "tous les ", ""],
  [
    dates(new Date(2022, 0, 2), new Date(2021, 11, 30), new Date(2022, 0, 3)),
    "aux dates suivantes : 30/12/21, 02/01/22, 03/01/22",
    "30/12, 02/01/22, 03/01",
  ],
  [
    dates(...[1, 2, 3, 4, 5].map((day) => march(day))),
    "aux dates suivantes : 01/03/24, 02/03/24, 03/03/24, 04/03/24, ...",
    "01/03, 02/03, 03/03, 04/03, ...",
  ],
])("describes rhythm %#", (intervals, text, summary) => {
  const config = configOf(intervals);
  expect([config.getRythmeDescription(), config.getRythmeDescription(true)]).toEqual([text, summary]);
});

// Without intervals the session unit alone selects the calendar dates, so even an empty list
// counts as planned. The noun follows the total, 1 or 10, and 32767 is shown as unlimited.
it.each([
  [[], 1, "0 / 1 séance"],
  [dates(march(1), march(2), march(3)), 10, "3 / 10 séances"],
  [dates(march(1)), 32767, "1 / <span>∞</span> séances"],
])("counts the planned sessions of case %#", (intervals, CareDuration, text) => {
  const config = configOf(intervals, { CareDurationType: CareDurationType.Rdvs, CareDuration });
  expect([config.getRythmeDescription(), config.isPlanned, config.chooseDatesAgenda]).toEqual([text, true, true]);
});

// Every day is written as an interval of 1 and loses its Id, while dates keep theirs. Week days
// come out by number, so Sunday's 0 precedes 2, unlike in the description.
it.each([
  [[], []],
  [[anInterval(AllDays, { Id: "a" })], [{ IntervalType: AllDays, IntervalInDays: 1, Id: null }]],
  [[anInterval(IntervalInDays, { IntervalInDays: 3 })], [{ IntervalType: IntervalInDays, IntervalInDays: 3 }]],
  [days(2, 0), [{ IntervalType: WeekDays, PassingDayOfWeek: 0 }, { PassingDayOfWeek: 2 }]],
  [dates(march(9), march(2)), [{ IntervalType: CalendarDates, PassingDate: march(2), Id: "i1" }, { Id: "i0" }]],
])("writes the intervals of rhythm %# again", (intervals, written) => {
  expect([...configOf(intervals).calculateRythmeData()]).toMatchObject(written);
});

it("forgets the former rhythm when the host sends another, and tells the screens", () => {
  const config = configOf(dates(march(5, 8)));
  expect(config.uiGetPlannedRdvs()).toMatch(/^mar\S* 05\/03\/2024 08h00$/i);
  const fields: string[] = [];
  // Bound after construction, so the list holds the notifications of the second reading alone.
  config.bind("change", ({ field }) => fields.push(field));
  config.initWithTreatmentIntervals(days(1));
  expect([config.newPlannedRdvs.length, config.days.monday, config.uiIsSpecificDateVisible()]).toEqual([
    0,
    true,
    false,
  ]);
  expect(fields).toEqual(expect.arrayContaining(["mode", "uiIsSpecificDateVisible()", "getRythmeDescription()"]));
});

// The two refusals come from different places: the type 9 matches no rhythm, while the day 7 fails
// in the constructor of the checked days.
it("refuses an unknown rhythm or day", () => {
  expect(() => configOf([anInterval(9 as CareIntervalType)])).toThrow(InvalidEnumException);
  expect(() => configOf(days(7))).toThrow("La valeur '7' ne correspond à aucun jour de la semaine");
});
