/*
 * Checks what editing a treatment leaves on it: its intervals, its period, its increases and its
 * acts. The tests start from `edit`, which stores a prescription, opens a model over its first
 * treatment and hands out both along with the rhythm. They then change the rhythm, the treatment
 * or the model as a screen would, and mostly call `submit` before they look, since the rhythm and
 * the increases reach the treatment during validation. A change of unit is the exception:
 * listeners act on it at once, so it is checked without a submission.
 */
import { expect, test, vi } from "vitest";
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { first } from "../../../foundation/lists/elements.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { required } from "../../../foundation/objects/required.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { PatientPeriod } from "../../../records/people/patients/PatientPeriod.js";
import { RdvItem } from "../../../records/planning/agenda/RdvItem.js";
import { anInterval, stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { hour } from "../../../simulation/practice/practice.fixture.js";
import { aRunContext } from "../../stack/run.fixture.js";
import { openSteps, submit } from "../steps.fixture.js";
import type { TreatmentJPCModel } from "./TreatmentJPCModel.js";

const { AllDays, CalendarDates } = CareIntervalType;
const { Editing, Unknown } = PageControllerMode;

/**
 * An interval for one chosen date that the server already knows: `stored` gives it the id and, as
 * the expectations below show, the stamp `v1`.
 */
const onDate = (Id: string, date: string) => anInterval(CalendarDates, { ...stored(Id), PassingDate: day(date) });

/**
 * Prescribes one AMI 4 at 08:00 over 3 days, with the given fields laid over the treatment, and
 * opens it in `Editing` mode. `intervals` reads the list anew at each call and reduces an interval
 * to id, stamp and deletion flag; a missing id or stamp becomes null, so a new interval reads
 * `[null, null, false]`.
 */
async function edit(treatment: Partial<Treatment> = {}) {
  const practice = openSteps();
  const stored = await practice.prescribe({ "08:00": ["AMI 4"] }, { days: 3, treatment });
  const context = aRunContext(InvoiceStepMode.CreatingPrescription, stored);
  context.treatmentEditingContext = practice.editingContext;
  const model = context.buildTreatmentEditingModel(0, Editing);
  const intervals = () =>
    [...model.treatment.TreatmentIntervals].map(({ Id, TimeStampDatas, isDeleted }) => [
      Id ?? null,
      TimeStampDatas ?? null,
      isDeleted ?? false,
    ]);
  return { ...practice, context, model, treatment: model.treatment, rhythm: model.treatmentIntervalConfig, intervals };
}

/**
 * A function rather than a constant, so that a test gets intervals of its own and can't see flags
 * that another one set.
 */
const twoDates = () => ({ TreatmentIntervals: [onDate("I1", "01/03/2021"), onDate("I2", "03/03/2021")] });

test("stored dates that a rhythm replaces are flagged once, and come back with their stamps", async () => {
  const { model, rhythm, intervals, context } = await edit(twoDates());
  rhythm.set("mode", AllDays);
  submit(model);
  // The second submission must change nothing: still one new interval for the rhythm, and I1 and
  // I2 flagged one time each.
  submit(model);
  expect(intervals()).toEqual([
    [null, null, false],
    ["I1", "v1", true],
    ["I2", "v1", true],
  ]);
  // The model works on a copy, so the treatment in the context keeps its intervals unflagged until
  // a caller stores the result.
  expect(context.currentTreatment.Treatments[0]?.TreatmentIntervals.some(({ isDeleted }) => isDeleted)).toBe(false);

  // This I2 is built from its id and date alone. The `v1` expected after the submission therefore
  // has to come from what was remembered of the stored interval, while I1, which is not chosen
  // again, stays flagged.
  rhythm.initWithTreatmentIntervals([anInterval(CalendarDates, { Id: "I2", PassingDate: day("03/03/2021") })]);
  submit(model);
  expect(intervals()).toEqual([
    ["I2", "v1", false],
    ["I1", "v1", true],
  ]);
});

test("the server of web pages is only sent the intervals that remain, or come back, with their stamps", async () => {
  const { model, rhythm, intervals, config } = await edit(twoDates());
  // In this mode the replaced dates leave the list altogether instead of staying in it with a
  // flag.
  config.tsRuntimeMode = TsRuntimeMode.FullHtml;
  rhythm.set("mode", AllDays);
  submit(model);
  expect(intervals()).toEqual([[null, null, false]]);

  // The list no longer holds I1 and I2 at this point, so their return with ids and stamps shows
  // that they were kept elsewhere.
  rhythm.set("mode", CalendarDates);
  submit(model);
  expect(intervals()).toEqual([
    ["I1", "v1", false],
    ["I2", "v1", false],
  ]);
});

test("counting in sessions drops the begin and the rhythm, of which the server hears", async () => {
  const { treatment, rhythm, intervals } = await edit({ TreatmentIntervals: [anInterval(AllDays, stored("I1"))] });
  // Weeks are no sessions, so the stored rhythm stays. The change to `Rdvs` below moves the mode
  // to `CalendarDates`, empties the begin and flags I1, without any submission.
  setPropertyValue(treatment, "CareDurationType", CareDurationType.Weeks);
  expect([rhythm.mode, intervals()]).toEqual([AllDays, [["I1", "v1", false]]]);
  setPropertyValue(treatment, "CareDurationType", CareDurationType.Rdvs);
  expect([rhythm.mode, treatment.CareBeginDate, intervals()]).toEqual([CalendarDates, null, [["I1", "v1", true]]]);
});

// Two ways to the same result: the first row calls the model's own method, the second changes the
// unit and relies on the model's listener.
test.each<[string, (model: TreatmentJPCModel) => void]>([
  ["in the agenda", (model) => model.swapWithChooseDate()],
  ["by the unit", ({ treatment }) => setPropertyValue(treatment, "CareDurationType", CareDurationType.Rdvs)],
])("a rhythm that is changed to sessions %s leaves them no period of its own", async (_, change) => {
  const { model, treatment, rhythm, titles } = await edit({ CareDuration: 2 });
  const choose = () => {
    // The later date comes first on purpose: the end expected below is 04/03 at 9, the latest
    // appointment and not the last one in the list.
    const dates = ["04/03/2021", "02/03/2021"].map((date) => new RdvItem(day(date, 9), null));
    rhythm.newPlannedRdvs.splice(0, Number.POSITIVE_INFINITY, ...dates);
  };
  choose();
  rhythm.mode = CalendarDates;
  change(model);
  choose();
  const outcomes = submit(model);
  expect([outcomes, titles()]).toEqual([[true], []]);
  expect(treatment.CareEndDate).toEqual(day("04/03/2021", 9));
});

// From 27/03 to 30/03 there are 4 days with both ends counted, but the night of the change makes
// the span an hour short of 3 full days, so a plain division of the elapsed time would lose a day.
// Weeks turn into days to hold the 4. In acts the duration stays 3, as `edit` prescribed it.
test.each([
  [
    CareDurationType.Weeks,
    { CareDurationType: CareDurationType.Days, CareDuration: 4, CareEndDate: day("30/03/2021") },
  ],
  [CareDurationType.Acts, { CareDurationType: CareDurationType.Acts, CareDuration: 3, CareEndDate: day("03/03/2021") }],
])("dates chosen across the change to summer time, in the unit %i", async (unit, expected) => {
  const { model, treatment } = await edit({
    CareDurationType: unit,
    TreatmentIntervals: [onDate("I1", "27/03/2021"), onDate("I2", "30/03/2021")],
  });
  model.updateCarePeriodRangeFromSelectedRythmeDates();
  expect(treatment).toMatchObject({ CareBeginDate: day("27/03/2021"), ...expected });
});

test("the unlimited tick and the increases are written on the treatment", async () => {
  const { model, treatment } = await edit();
  model.set("uiIsIllimitedRdvForCheckbox", true);
  expect(model.uiIsCareDurationDisabled()).toBe(true);
  // Unticking writes 1, not the duration that the treatment had before the tick.
  // `MciAddingDisabled` is expected to be true because nothing here touches its tick, which is
  // written back as it was read.
  model.set("uiIsIllimitedRdvForCheckbox", false);
  model.set("automaticMauAddingAllowed", true);
  submit(model);
  expect(treatment).toMatchObject({ CareDuration: 1, MauAddingDisabled: false, MciAddingDisabled: true });
});

// With null the act keeps the 08:00 it was prescribed at; with 10:00 the model's hour replaces it.
test.each([
  [null, hour("08:00")],
  [hour("10:00"), hour("10:00")],
])("a physiotherapist's acts take the model's hour where it has one: %s", async (Hour, expected) => {
  const { model, treatment, config } = await edit();
  // Set after the model was built and still effective, because the hour is applied during the
  // submission.
  config.specialityCode = SpecialityCode.MasseurKine;
  submit(Object.assign(model, { Hour }));
  expect(treatment.TreatmentCares[0]?.Hour).toEqual(expected);
});

test("an act is edited on a copy and stored in place; a new one only once it is valid", async () => {
  const { model, treatment } = await edit();
  const act = first(treatment.TreatmentCares);
  const done = vi.fn();
  model.buildTreatmentCareEditingModel(0, Editing).treatmentCare.Hour = hour("09:00");
  // The copy has 09:00 by now, yet the act in the treatment must not move before the save.
  expect(act.Hour).toEqual(hour("08:00"));
  model.saveTreatmentCare(Editing, done, 0);
  await vi.waitFor(() => expect(done).toHaveBeenLastCalledWith(true));
  expect([treatment.TreatmentCares[0] === act, act.Hour]).toEqual([true, hour("09:00")]);

  // A new act has no NGAP code yet, so the first save fails. The model stays in place after a
  // failure, which lets the second save work on the same act once it has its code.
  const { treatmentCare } = model.buildTreatmentCareEditingModel(null, Unknown);
  model.saveTreatmentCare(Unknown, done);
  await vi.waitFor(() => expect(done).toHaveBeenLastCalledWith(false));
  treatmentCare.setNgap(act.ngap, day("01/03/2021"));
  model.saveTreatmentCare(Unknown, done);
  await vi.waitFor(() => expect(done).toHaveBeenLastCalledWith(true));
  // Two lines and not three: the failed save added nothing. The new act has taken 09:00 from the
  // act edited before it.
  expect(treatment.actes.map(({ LineNumber, Hour }) => [LineNumber, Hour])).toEqual([
    [1, hour("09:00")],
    [2, hour("09:00")],
  ]);
});

test("the Covid periods are listed by date", async () => {
  const { model } = await edit();
  expect(model.uiGetCovidPositiveTestText()).toBe("Période Covid-19 positif : aucune");
  // Given latest first, so the text below, which starts with 01/03, proves the sorting. Two
  // periods also bring the plural, where none gave the singular.
  required(model.prescription, "Patient").PatientPeriods = ["03/03/2021", "01/03/2021"].map((date) =>
    Object.assign(new PatientPeriod(), {
      PatientPeriodType: ePatientPeriodType.CovidPositiveTest,
      StartDate: day(date),
      EndDate: day(date),
    }),
  );
  expect(model.uiGetCovidPositiveTestText()).toBe(
    "Périodes Covid-19 positif : du 01/03/2021 au 01/03/2021 et du 03/03/2021 au 03/03/2021",
  );
});
