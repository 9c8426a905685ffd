/*
 * Checks the layout of appointments by reducing each result to one line of text. Small helpers
 * each give a part of a treatment, the cases combine them by spreading, and `visitsOf` builds the
 * prescription, runs `createRdvs` and formats the appointments. In a spread the later part wins,
 * so the order of the helpers in a case matters. The last test leaves the layout aside and follows
 * the requests that load the holidays.
 */
import { describe, expect, it } from "vitest";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { IncreaseManager } from "../../../invoicing/referenceData/IncreaseManager.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { aCare, anInterval, aPrescription, aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { hour, openPractice } from "../../practice/practice.fixture.js";
import { getTreatmentEditingContext } from "../../referenceData/invoiceMockOptionsBig.js";
import { RdvsBuilder } from "./RdvsBuilder.js";
import { RdvsBuilderContext } from "./RdvsBuilderContext.js";

const { AllDays, IntervalInDays, WeekDays, CalendarDates } = CareIntervalType;

/**
 * Takes day and month, so "05/03" is 5 March 2021.
 */
const on = (date: string, hours = 0) => day(`${date}/2021`, hours);
const period = (begin: string, end?: string) => ({ CareBeginDate: on(begin), CareEndDate: end ? on(end) : null });
const inActs = (CareDuration: number) => ({ CareDurationType: CareDurationType.Acts, CareDuration });
/**
 * Called without arguments it gives an explicitly empty list, which is not the same case as
 * leaving the intervals out: the first is refused unless a comment is there, the second is daily
 * care.
 */
const rhythm = (...TreatmentIntervals: Treatment["TreatmentIntervals"]) => ({ TreatmentIntervals });
/**
 * Makes one interval for each day, with 1 for Monday. `weekDays(4, 1)` from Wednesday 03/03 gives
 * that begin date, then Thursday 04/03, Monday 08/03 and Thursday 11/03.
 */
const weekDays = (...days: number[]) =>
  rhythm(...days.map((PassingDayOfWeek) => anInterval(WeekDays, { PassingDayOfWeek })));
const dates = (...days: Date[]) => rhythm(...days.map((PassingDate) => anInterval(CalendarDates, { PassingDate })));

/** "08:00" is an AMI, "08:00 MCI" another code. */
const cares = (...acts: string[]) => ({
  TreatmentCares: acts.map((act, index) => {
    // "08:00 MCI" splits into the time and the code, while "08:00" leaves the code to its default.
    // The line number follows the position, from 1, and decides the order in which the acts are
    // given.
    const [time = "", AllowanceCode = "AMI"] = act.split(" ");
    return aCare({ Hour: hour(time), AllowanceCode, LineNumber: index + 1 });
  }),
});

/**
 * Several treatments go into one prescription, so that the sharing of appointments between them
 * shows as well.
 */
function visitsOf(...treatments: Partial<Treatment>[]): string {
  const { allowances, increaseManager } = getTreatmentEditingContext();
  const builder = new RdvsBuilder(new RdvsBuilderContext(allowances, increaseManager));
  const rdvs = builder.createRdvs(aPrescription({ Treatments: treatments.map(aTreatment) }), []);
  return rdvs
    .map(({ RdvDateTime, RdvTreatmentCares }) => {
      // The count is written only when it isn't 1, and the usual time of 08:00 is left out. Two
      // acts on 1 March at 08:00 read "01/03 x2", and a single one at 18:00 reads "01/03 18:00".
      const count = RdvTreatmentCares?.length;
      const text = RdvDateTime ? formatDate(RdvDateTime, "dd/MM HH:mm").replace(" 08:00", "") : "";
      return count === 1 ? text : `${text} x${count}`;
    })
    .join(", ");
}

// 01/03/2021 is a Monday, the clocks change on 28/03, and Wednesday 14/07 is a holiday.
it.each<[string, Partial<Treatment>, string]>([
  ["daily, until a Sunday", period("05/03", "07/03"), "05/03, 06/03"],
  ["counted in acts", { ...period("05/03"), ...inActs(3) }, "05/03, 06/03, 08/03"],
  ["from a Sunday", period("07/03", "08/03"), "07/03, 08/03"],
  ["over a change of clocks", { ...period("27/03", "29/03"), CareOnPublicHoliday: true }, "27/03, 28/03, 29/03"],
  [
    "twice a day",
    { ...period("01/03", "02/03"), ...cares("08:00", "18:00") },
    "01/03, 01/03 18:00, 02/03, 02/03 18:00",
  ],
  [
    "from the evening",
    { ...period("01/03", "02/03"), ...cares("20:00", "08:00") },
    "01/03 20:00, 02/03, 02/03 20:00, 03/03",
  ],
  ["with an increase", { ...period("01/03"), ...inActs(2), ...cares("08:00", "08:00 MCI") }, "01/03 x2, 02/03 x2"],
  ["without an end", { ...period("01/03"), ...cares("08:00", "18:00") }, "01/03"],
  [
    "every second day",
    { ...period("12/07", "19/07"), ...rhythm(anInterval(IntervalInDays, { IntervalInDays: 2 })) },
    "12/07, 15/07, 17/07, 19/07",
  ],
  ["on week days", { ...period("03/03", "11/03"), ...weekDays(4, 1) }, "03/03, 04/03, 08/03, 11/03"],
  ["on week days with a holiday", { ...period("12/07", "17/07"), ...weekDays(1, 3, 5) }, "12/07, 15/07, 16/07"],
  ["on dates", { ...period("05/03", "31/03"), ...dates(on("12/03"), on("05/03"), on("07/03")) }, "05/03, 12/03"],
  ["on dates with a time", { ...period("05/03"), ...dates(on("05/03", 9), on("09/03", 9)) }, "05/03, 09/03"],
  ["on dates beyond the end", { ...period("05/03", "10/03"), ...dates(on("09/03"), on("12/03")) }, "05/03, 09/03"],
  ["on dates that run out", { ...period("05/03"), ...inActs(3), ...dates(on("05/03")) }, "05/03, 06/03, 07/03"],
  ["with only a comment left", { ...period("05/03", "31/03"), ...rhythm(), CareComment: "Vu" }, "05/03"],
  [
    "counted in appointments",
    { CareDurationType: CareDurationType.Rdvs, ...dates(on("05/03", 15)), ...cares("08:00", "09:00") },
    "05/03 15:00 x2",
  ],
])("lays out care %s", (_, treatment, visits) => {
  // The expected texts include the days that are passed over. Every second day from 12/07 would
  // fall on the holiday of 14/07, so the visit moves to 15/07, and the count of two days goes on
  // from there to 17/07 and 19/07.
  expect(visitsOf(treatment)).toBe(visits);
});

it("gathers the acts of one time, and leaves out what is deleted", () => {
  const deletedCare = aCare({ Hour: hour("18:00"), LineNumber: 2, isDeleted: true });

  // Both treatments have an act on 02/03 at the same time, hence "x2" there. The deleted act would
  // have added visits at 18:00, and the deleted treatment visits up to 09/03.
  expect(
    visitsOf({ ...period("01/03", "02/03"), TreatmentCares: [aCare(), deletedCare] }, period("02/03", "03/03"), {
      ...period("01/03", "09/03"),
      isDeleted: true,
    }),
  ).toBe("01/03, 02/03 x2, 03/03");
});

// Each row holds one reason for a refusal and a part of its message. In the last row, 07/03 is a
// Sunday, which a treatment counted in appointments may not use by default.
it.each<[Partial<Treatment>, string]>([
  [cares(), "aucun acte"],
  [rhythm(anInterval(AllDays)), "au moins un jour"],
  [weekDays(7), "aucun jour de la semaine"],
  [{ ...inActs(2), ...cares("08:00 MCI") }, "un acte support"],
  [rhythm(), "Impossible de déterminer le type de rithme"],
  [rhythm(anInterval(CareIntervalType.None)), "KelmEnums.CareIntervalType"],
  [{ CareDurationType: CareDurationType.Rdvs, ...dates(on("07/03")) }, "jours fériés n'est pas autorisé."],
])("refuses a series that can't be laid out (%#)", (treatment, message) => {
  // The period comes first so that a row can override it. The call sits in a function because
  // `toThrow` has to run it itself.
  expect(() => visitsOf({ ...period("01/03", "05/03"), ...treatment })).toThrow(message);
});

describe("loading the holidays", () => {
  it("asks for the missing years one after another, and fails when the user gives up", async () => {
    const { server, host, alert } = openPractice();
    // The manager already has a holiday in 2050, so of the three years only 2049 and 2051 are
    // missing.
    const context = new RdvsBuilderContext([], new IncreaseManager(Date, [day("01/01/2050")], []));
    const loading = context.loadPublicHolidays([2049, 2050, 2051]);

    // One request is open at a time: 2051 is asked for only after 2049 has been answered.
    expect(server.sent).toHaveLength(1);
    server.sent[0]?.reply({ Data: [] });
    // The next request leaves after pending promises have run, so it has to be polled for.
    await expect.poll(() => server.sent.map(({ params }) => params.year)).toEqual([2049, 2051]);
    server.sent[1]?.fail(500);
    host.press(alert().buttonsText[0] ?? "");
    host.press("Non");
    // Giving up rejects with undefined and not with an error, so a caller can't read a message
    // from it.
    await expect(loading).rejects.toBeUndefined();
  });
});
