/*
 * Tries the ways in which a prescription of isolated acts can exceed a single visit: its duration
 * in days, acts or sessions, its times of day and its number of treatments. Each row of the table
 * alters a one-day treatment and expects a fragment of the message, or "valid". Validation is
 * synchronous and opens no box here, so the message is read straight from the result.
 */
import { expect, test } from "vitest";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import {
  aCare,
  anEditingContext,
  anInterval,
  aPrescription,
  aTreatment,
  march,
  receivedHour,
} from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { IsolatedCareValidator } from "./IsolatedCareValidator.js";

const { Acts, Rdvs } = CareDurationType;
/**
 * The end has an hour, 18:00, to show that only the dates are compared: a treatment that begins
 * and ends on the 5th is one day.
 */
const oneDay = (values: Partial<Treatment> = {}) => aTreatment({ CareEndDate: march(5, 18), ...values });
const session = (day: number, hours: number) =>
  anInterval(CareIntervalType.CalendarDates, { PassingDate: march(day, hours) });

/**
 * A result without message box information counts as "valid", which lets passing and failing cases
 * share one assertion.
 */
function messageFor(Treatments: Treatment[], values: Partial<Prescription> = {}): string {
  const validator = new IsolatedCareValidator(PrescriptionValidationInputsMode.forSaving, anEditingContext());
  const result = validator.validatePrescriptionIsolatedCare(
    aPrescription({ IsolatedCare: true, Treatments, ...values }),
  );
  return result.invalidMsgBoxInfo?.message ?? "valid";
}

// With no support act in the treatment, each act counts as a passage, so 4 acts give 4. Sessions
// on the 5th at 9 and the 6th at 8 are listed as "08:00, 09:00", since the times are sorted
// without their day. Acts at 08:00 given with and without a particular day count as one time.
test.each<[string, Partial<Treatment>, string]>([
  ["one day", {}, "valid"],
  ["no end", { CareEndDate: null }, "valid"],
  ["two days", { CareEndDate: march(6) }, "supérieure à 1 jour.\n\nVeuillez corriger"],
  ["the acts of one visit", { CareDurationType: Acts, CareDuration: 2, TreatmentCares: [aCare(), aCare()] }, "valid"],
  [
    "more acts",
    { CareDurationType: Acts, CareDuration: 3, TreatmentCares: [aCare(), aCare()] },
    "de 3 actes génère 1 passages.",
  ],
  [
    "no support act",
    {
      CareDurationType: Acts,
      CareDuration: 4,
      TreatmentCares: [aCare({ AllowanceCode: "MAU" }), aCare({ isDeleted: true })],
    },
    "de 4 actes génère 4 passages.",
  ],
  ["two sessions", { CareDurationType: Rdvs, CareDuration: 2 }, "1 séance."],
  [
    "sessions at two times",
    { CareDurationType: Rdvs, CareDuration: 1, TreatmentIntervals: [session(5, 9), session(6, 8)] },
    "08:00, 09:00",
  ],
  [
    "two times, on any days",
    { TreatmentCares: [aCare({ Hour: receivedHour(18, 30) }), aCare(), aCare({ Hour: march(5, 8) })] },
    "<strong>08:00, 18:30</strong>",
  ],
  [
    "a deleted act and one without an hour",
    { TreatmentCares: [aCare(), aCare({ Hour: null }), aCare({ Hour: receivedHour(9), isDeleted: true })] },
    "valid",
  ],
])("%s", (_, values, message) => {
  expect(messageFor([oneDay(values)])).toContain(message);
  // The same values must pass once IsolatedCare is off, since the treatment isn't examined then.
  expect(messageFor([oneDay(values)], { IsolatedCare: false })).toBe("valid");
});

test("there is one treatment, not counting deleted ones", () => {
  // Two treatments are refused even though each would pass alone; their durations and times aren't
  // compared.
  expect(messageFor([oneDay(), oneDay()])).toContain("concernant des actes isolés ne peut pas avoir plusieurs");
  // The type changes the wording only, not the rule.
  expect(messageFor([oneDay(), oneDay()], { Type: ePrescriptionType.RemoteInspection })).toContain(
    "en télé-consultation",
  );
  expect(messageFor([aTreatment({ isDeleted: true }), oneDay()])).toBe("valid");
  // With no treatment left there is nothing to check, and the prescription passes.
  expect(messageFor([aTreatment({ isDeleted: true })])).toBe("valid");
});
