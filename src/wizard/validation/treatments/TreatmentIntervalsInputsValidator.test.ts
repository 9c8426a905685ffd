/*
 * Exercises the rhythm check of a treatment, from missing or mixed interval types to calendar
 * dates that fall on a holiday. Small builders make partial intervals, which are assembled into a
 * treatment and run through one validate helper that records what the validator reports. The
 * practice is reopened before each test, so requests sent and settings changed don't carry over.
 * The holiday tests drive the simulated server by hand, which lets them look at the state before
 * and after a reply.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { PrescriptionValidationInputsMode as Mode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { last } from "../../../foundation/lists/elements.js";
import { IncreaseManager } from "../../../invoicing/referenceData/IncreaseManager.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { deleteRecords } from "../../../records/prescriptions/deletion.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { TreatmentIntervalsInputsValidator } from "./TreatmentIntervalsInputsValidator.js";
import { type Practice, screen } from "./validators.fixture.js";

type Fields = Partial<TreatmentInterval>;

const daily: Fields = { IntervalType: CareIntervalType.AllDays };
const every = (IntervalInDays: number): Fields => ({ IntervalType: CareIntervalType.IntervalInDays, IntervalInDays });
const on = (PassingDayOfWeek: number | null): Fields => ({ IntervalType: CareIntervalType.WeekDays, PassingDayOfWeek });
const undated: Fields = { IntervalType: CareIntervalType.CalendarDates };
const dated = (text: string): Fields => ({ ...undated, PassingDate: day(text) });
/**
 * Keeps the other fields and only adds the flag, so a row can show that a faulty interval no
 * longer counts once it is deleted.
 */
const gone = (fields: Fields): Fields => ({ ...fields, isDeleted: true });
const interval = (fields: Fields) => Object.assign(new TreatmentInterval(), fields);

/**
 * The values are assigned last and so override the defaults of a new treatment, and even the
 * rhythm if they name it.
 */
const treatmentOf = (rhythm: Fields[], values: Partial<Treatment> = {}): Treatment =>
  Object.assign(new Treatment(), { TreatmentIntervals: rhythm.map(interval) }, values);

let p: Practice;
beforeEach(() => {
  p = openPractice();
  // Replaces the increase manager with one built from empty lists, so the holidays of a year have
  // to be requested and the tests can count those requests.
  p.editingContext.increaseManager = new IncreaseManager(Date, [], []);
});

/**
 * No restart is passed, as the rhythm check asks no question that would need one. The returned
 * screen may still be empty if the validator is waiting for holidays.
 */
function validate(treatment: Treatment) {
  const seen = screen();
  const validator = new TreatmentIntervalsInputsValidator(Mode.forSaving, p.editingContext);
  validator.validate(treatment, new Prescription(), null, seen.callback);
  return seen;
}

// Positions in the messages count live intervals only. In the third row the deleted one is
// skipped, which makes the empty interval the second, and in the weekday row the last entry is the
// third for the same reason. Weekday 0 is a real day, not a missing one. The gaps 99 and 100 stand
// on either side of the limit.
it.each<[Fields[], string, string?]>([
  [[], "Rythme de passage non saisi"],
  [[gone(daily)], "Rythme de passage non saisi"],
  [[gone({}), daily, {}], "Rythme de passage incomplet", "du 2ème interval"],
  [[daily, undated], "Rythme de passages incohérent", "saisie : Tous les jours,Dates calendaires"],
  [[every(0)], "Rythme quotidien non saisi"],
  [[every(-3)], "Rythme quotidien invalide", "« -3 »"],
  [[every(100)], "Rythme quotidien trop grand"],
  [[gone(every(0)), every(99)], "valid"],
  [[on(0), gone(on(null)), on(1), on(null)], "Rythme hebdomadaire incomplet", "Le 3ème jour"],
  [[undated], "Rythme calendaire incomplet", "Le 1ème date"],
  [[gone(undated), dated("02/05/2021")], "valid"],
])("rhythm %#: %j gives %s", (rhythm, outcome, text = "") => {
  const seen = validate(treatmentOf(rhythm));
  expect(seen.outcomes()).toEqual([outcome]);
  // A row without a text expects the empty string, which every message contains, so only its
  // outcome is checked.
  expect(seen.message() ?? "").toContain(text);
});

it("needs no rhythm for sessions", () => {
  // With no interval at all, the type falls back to None, which has nothing further to check.
  expect(validate(treatmentOf([], { CareDurationType: CareDurationType.Rdvs })).outcomes()).toEqual(["valid"]);
});

it("lets a phone change a stored rhythm, and leaves the former interval for the server", () => {
  p.config.tsRuntimeMode = TsRuntimeMode.NativeBridge;
  const treatment = treatmentOf([{ ...daily, Id: "stored", TimeStampDatas: "v1" }]);
  const intervals = treatment.TreatmentIntervals;
  // The stored interval is flagged instead of dropped, so the list then holds a daily rhythm next
  // to two weekdays. If the validator counted the flagged one, it would report mixed types.
  deleteRecords(
    intervals,
    () => true,
    (former) => Object.assign(former, { isDeleted: true }),
  );
  intervals.push(interval(on(1)), interval(on(4)));

  expect(validate(treatment).outcomes()).toEqual(["valid"]);
  expect(treatment.TreatmentIntervals).toMatchObject([gone(daily), on(1), on(4)]);
});

describe("calendar dates", () => {
  // Entered out of order on purpose. Once sorted, 1 May is the second date, and therefore one of
  // those checked for holidays.
  const aroundLabourDay = () => treatmentOf(["03/05/2021", "30/04/2021", "01/05/2021"].map(dated));

  it("are sorted in place, and refused on a holiday after one request", () => {
    const treatment = aroundLabourDay();
    const intervals = treatment.TreatmentIntervals;
    // A deleted interval at the front proves that it neither sets the type of the rhythm nor keeps
    // its place: it ends up last, with an empty date text.
    intervals.unshift(interval(gone(daily)));
    const seen = validate(treatment);
    // Nothing is reported until the server has answered.
    expect(seen.outcomes()).toEqual([]);
    last(p.server.sent).reply({ Data: ["2021-05-01T00:00:00"] });

    expect(p.server.sent.map(({ params }) => params)).toEqual([{ year: 2021 }]);
    expect(seen.outcomes()).toEqual(["Passage un jour férié non autorisé"]);
    expect(seen.message()).toMatch(/^Le 01\/05\/21 est un jour férié\./);
    // The array was taken before the validation, so finding the new order here shows that the list
    // itself was sorted and not exchanged for another.
    const days = intervals.map(({ PassingDate }) => Dates.getDefaultShortDateText(PassingDate));
    expect(days).toEqual(["30/04/21", "01/05/21", "03/05/21", ""]);
  });

  it("aren't accepted unchecked when the user gives up the request", () => {
    const seen = validate(aroundLabourDay());
    // The request fails, and the two buttons dismiss the dialogs that follow without trying again.
    // The unknown year must then count as a refusal.
    last(p.server.sent).fail(500);
    p.host.press("Ok");
    p.host.press("Non");
    expect(seen.outcomes()).toEqual(["Vérification de jour férié impossible"]);
    expect(seen.message()).toContain("sélectionnée du 2021 est");
  });

  it("may begin on a Sunday, and load the years of the later dates only", () => {
    // 27/12/2020 is a Sunday but comes first, so 2020 is never requested. The deleted 02/01/2022
    // is ignored, and 2022 is loaded for 03/01/2022.
    const seen = validate(
      treatmentOf([dated("27/12/2020"), dated("31/12/2021"), gone(dated("02/01/2022")), dated("03/01/2022")]),
    );
    // Each reply goes to the latest request. The second year is asked for only after the first
    // date has been accepted, so the replies can't be given together.
    last(p.server.sent).reply({ Data: [] });
    last(p.server.sent).reply({ Data: [] });
    expect(p.server.sent.map(({ params }) => params.year)).toEqual([2021, 2022]);
    expect(seen.outcomes()).toEqual(["valid"]);
  });

  it("stay as they are where holidays are allowed", () => {
    const treatment = Object.assign(aroundLabourDay(), { CareOnPublicHoliday: true });
    expect(validate(treatment).outcomes()).toEqual(["valid"]);
    // The validator answers before it reaches the sorting, so the first entered date is still in
    // front.
    expect(treatment.TreatmentIntervals[0]?.PassingDate).toEqual(day("03/05/2021"));
  });
});
