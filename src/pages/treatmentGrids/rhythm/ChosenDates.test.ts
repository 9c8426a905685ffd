/*
 * Tests ChosenDates on a real treatment model, with dialogs and requests answered by the practice
 * fixture. The helper `open` prepares a care period, fills the list from it and returns a `pick`
 * that presses the given answers and checks how many alerts appeared. The tests then compare the
 * days in the list and the dates of the treatment.
 */
import { expect, test, vi } from "vitest";
import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { addHours } from "../../../foundation/dates/arithmetic.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { IncreaseManager } from "../../../invoicing/referenceData/IncreaseManager.js";
import { aPrescription, aTreatment, march } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import { ChosenDates } from "./ChosenDates.js";

/** From Tuesday 5 to Thursday 14 March 2024, of which the 12th is made a public holiday. */
function open(values: Partial<Treatment> = {}, holidays = [march(12)]) {
  const practice = newPractice();
  const context = new InvoiceStepContext();
  context.increaseManager = new IncreaseManager(Date, holidays, []);
  const model = new TreatmentJPCModel(
    context,
    aPrescription(),
    toObservable(aTreatment(values)),
    PageControllerMode.Editing,
  );
  const dates = new ChosenDates(model);
  // With the default values the list starts as the 5th and the 14th, which is why those two days
  // turn up in the expected results.
  dates.resetToCarePeriod();
  // Expects exactly one alert for each answer. A pick without answers therefore also proves that
  // nothing was asked.
  const pick = (day: number, ...answers: string[]) => {
    // Alerts pile up over several picks in one test, so only the difference counts.
    const before = practice.alerts().length;
    const callback = vi.fn();
    dates.pick(march(day), callback);
    for (const answer of answers) practice.host.press(answer);
    expect(practice.alerts()).toHaveLength(before + answers.length);
    expect(callback).toHaveBeenCalledOnce();
  };
  // An entry without a start keeps its empty value here instead of being turned into a number.
  const days = () => dates.entries.map(({ start }) => start && Number(formatDate(start, "d")));
  return { ...practice, treatment: model.treatment, dates, pick, days };
}

test("days are kept in order and once, between the ends of the care period", () => {
  const { pick, days } = open();
  // The 6th comes after the 8th to test the order, the second 8 tests a repeated pick, and the
  // 14th is in the list from the start. None of them may raise a question.
  for (const day of [8, 6, 8, 14]) pick(day);
  expect(days()).toEqual([5, 6, 8, 14]);
});

test("one day of care starts with that day once, whatever the times of its ends", () => {
  // Both times fall on the 5th. Compared with their hours, 18:00 would be later than 8:00 and the
  // day would be entered twice.
  const { dates } = open({ CareBeginDate: addHours(march(5), 8), CareEndDate: addHours(march(5), 18) });
  expect(dates.entries.map(({ start }) => start)).toEqual([march(5)]);
});

test("sessions start without any day", () => {
  expect(open({ CareDurationType: CareDurationType.Rdvs }).days()).toEqual([]);
});

// Each row gives the day, the button pressed, whether the day is then allowed and whether the
// increase is disabled. The 10th is a Sunday and raises the question without being in the list of
// holidays.
test.each([
  [10, "Activer le passage avec majoration", true, false],
  [12, "Activer le passage sans majoration", true, true],
  [12, "Ne pas activer le passage", false, false],
])("on the %ith, %j", (day, answer, isAllowed, IncreaseOnPublicHolidayDisabled) => {
  const { pick, days, treatment } = open();
  pick(day, answer);
  expect(days().includes(day)).toBe(isAllowed);
  expect(treatment).toMatchObject({ CareOnPublicHoliday: isAllowed, IncreaseOnPublicHolidayDisabled });
});

test("each end of the period is moved after one consent, and follows a removal", () => {
  // Passages on holidays are already allowed, so the only questions left are those about the
  // period. Otherwise the 3rd, a Sunday, would raise one more.
  const { pick, days, dates, treatment, alerts } = open({ CareOnPublicHoliday: true });
  // A refusal isn't remembered, so the 3rd asks again. Its "Oui" covers the 1st as well, but not
  // the other end: the 15th needs an answer of its own, which then covers the 20th.
  pick(4, "Non");
  pick(3, "Oui");
  pick(1);
  pick(15, "Oui");
  pick(20);
  // The last alert is still the one for the 15th, because the 20th raised none.
  expect(alerts().at(-1)?.message).toContain("du 15/03/24 est postérieure à celle de la fin des soins du 14/03/24.");
  expect(days()).toEqual([1, 3, 5, 14, 15, 20]);
  // Removes the 20th, the last entry. The end falls back to the 15th, and from the 1st to the 15th
  // makes 15 days, both ends included.
  for (const entry of dates.entries.slice(-1)) dates.remove(entry);
  expect(treatment).toMatchObject({ CareBeginDate: march(1), CareEndDate: march(15), CareDuration: 15 });
});

test("a treatment that is counted in acts has no end to pass", () => {
  const { pick, treatment } = open({ CareDurationType: CareDurationType.Acts });
  // Later than the 14th, yet no alert is expected and the end stays where it was.
  pick(20);
  expect(treatment.CareEndDate).toEqual(march(14));
});

test("a day isn't added while its year's holidays can't be loaded", () => {
  // With no holidays known at all, the pick has to request those of the year first.
  const { dates, days, request, host, alert } = open({}, []);
  // The shared `pick` isn't used, because the request has to fail between the pick and the
  // answers.
  const callback = vi.fn();
  dates.pick(march(6), callback);
  request().fail(500);
  for (const button of ["Ok", "Non"]) host.press(button);
  expect(alert().title).toBe("Impossible de vérifier la date");
  host.press("Ok");
  // Checks in one go that the callback ran once, with null, and that the list is unchanged.
  expect([callback.mock.calls, days()]).toEqual([[[null]], [5, 14]]);
});
