/*
 * Tests which absences are reported for a treatment, which period is named and how the sentence is
 * worded. Small builders make absences and a treatment from 10 to 14 May 2021, and each test
 * varies one aspect of them. Most cases go through periodMet, which reduces the sentence to its
 * period so that a table can list short expected texts.
 */
import { expect, test } from "vitest";
import { eAbsenceReason } from "../../../codes/people/patients/eAbsenceReason.js";
import { KindType } from "../../../codes/people/patients/KindType.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { Absence } from "../../../records/people/patients/Absence.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { aCare, anInterval, aTreatment, receivedHour } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { getAbsenceInTreatmentPeriodMessage } from "./absences.js";

const { AllDays, CalendarDates } = CareIntervalType;
/**
 * Months count from 0, so 4 is May.
 */
const may = (day: number, hours = 0, minutes = 0) => new Date(2021, 4, day, hours, minutes);

const absent = (StartDateTime: Date, EndDateTime: Date | null = null, values: Partial<Absence> = {}) =>
  Object.assign(new Absence(), { StartDateTime, EndDateTime, Reason: eAbsenceReason.Hospital }, values);

/**
 * The later act comes first and the 08h00 act carries a day in March. The expected periods
 * therefore hold only if hours are sorted and their own day is ignored. The period runs from the
 * 10th at 08h00 to the 14th at 18h30, which is the act of 18h00 plus a slot of 30 minutes.
 */
const twiceADay = (values: Partial<Treatment> = {}) =>
  aTreatment({
    CareBeginDate: may(10),
    CareEndDate: may(14),
    TreatmentCares: [aCare({ Hour: receivedHour(18) }), aCare({ Hour: new Date(2021, 2, 1, 8) })],
    ...values,
  });

const onDates = (...dates: Date[]) => dates.map((PassingDate) => anInterval(CalendarDates, { PassingDate }));

/**
 * Returns null when there is no message. It reads the plain text form, whose period ends with a
 * space and a line break, and shortens "du 10/05/2021 à 08h00" to "du 10 08h00". Dates outside May
 * 2021 would keep their full form.
 */
function periodMet(absence: Absence, treatment: Treatment, mode: ePrescriptionEditingMode | null = null) {
  const sentence = getAbsenceInTreatmentPeriodMessage(aPatient({ Absences: [absence] }), [treatment], mode);
  return sentence?.match(/se déroule (.*) \n/)?.[1]?.replaceAll("/05/2021 à", "") ?? null;
}

test("the sentence names the period, the patient and the first absence that meets it", () => {
  // The first absence is over before the cares begin. The other two both meet them, and the one
  // listed first is expected although it starts a day later.
  const Absences = [
    absent(may(1), may(2)),
    absent(may(12, 9), null, { ReasonText: "<CHU>" }),
    absent(may(11), may(12)),
  ];
  const patient = aPatient({ FirstName: "Eva", LastName: "ROY", KindType: KindType.Mrs, Absences });
  expect(getAbsenceInTreatmentPeriodMessage(patient, [twiceADay()], null)).toBe(
    "Un traitement de la prescription se déroule du 10/05/2021 à 08h00 au 14/05/2021 à 18h30 \n" +
      "alors que Eva Roy est absente depuis le 12/05/2021 à 09h00 \npour le motif suivant : Hospitalisation (<CHU>)",
  );
  // With markup the reason is escaped, the line breaks are gone and the sentence starts in lower
  // case, as it follows other words.
  expect(getAbsenceInTreatmentPeriodMessage(patient, [twiceADay()], null, true)).toBe(
    "un traitement de la prescription se déroule <strong>du 10/05/2021 à 08h00 au 14/05/2021 à 18h30 </strong>" +
      "alors que <strong>Eva Roy</strong> est absente <strong>depuis le 12/05/2021 à 09h00 </strong>" +
      "pour le motif suivant : Hospitalisation (&lt;CHU&gt;)",
  );
});

// The first two cases share only an instant with the period, the 10th at 08h00 or the 14th at
// 18h30, and that doesn't count as meeting it.
test.each([
  ["ends when the cares begin", absent(may(9), may(10, 8)), false],
  ["begins when they end", absent(may(14, 18, 30), may(20)), false],
  ["has no end and begins after them", absent(may(15)), false],
  ["has no end and begins before them", absent(may(1)), true],
  ["equals their period", absent(may(10, 8), may(14, 18, 30)), true],
  ["lies within it", absent(may(11), may(12)), true],
])("an absence that %s: %#", (_, absence, meets) => {
  expect(periodMet(absence, twiceADay()) !== null).toBe(meets);
});

/**
 * Sessions take their dates from the intervals, so they must work without a begin date.
 */
const inSessions = { CareDurationType: CareDurationType.Rdvs, CareBeginDate: null };

// The absence in these cases starts on the 12th at 09h00 and has no end. For the chosen dates, the
// 10th is over by then, and the 12th, which lasts until 18h30, must be found before the 13th
// although the 13th is listed first.
test.each<[string, Partial<Treatment>, string | null]>([
  ["chosen dates", { TreatmentIntervals: onDates(may(13), may(10), may(12)) }, "du 12 08h00 au 12 18h30"],
  ["sessions", { ...inSessions, TreatmentIntervals: onDates(may(13, 15)) }, "du 13 15h00 au 13 15h30"],
  [
    "sessions that were daily cares",
    { ...inSessions, TreatmentIntervals: [anInterval(AllDays, { isDeleted: true }), ...onDates(may(13, 15))] },
    "du 13 15h00 au 13 15h30",
  ],
  ["one day", { CareBeginDate: may(13), CareEndDate: null }, "du 13 08h00 au 13 18h30"],
  ["acts without hours", { TreatmentCares: [aCare({ Hour: null })] }, "du 10 00h00 au 14 23h59"],
  [
    "a deleted act",
    { TreatmentCares: [aCare(), aCare({ Hour: receivedHour(20), isDeleted: true })] },
    "du 10 08h00 au 14 08h30",
  ],
  ["no begin date", { CareBeginDate: null }, null],
  ["its own deletion", { isDeleted: true }, null],
])("the period of a treatment with %s", (_, values, period) => {
  expect(periodMet(absent(may(12, 9)), twiceADay(values))).toBe(period);
});

test("a stored prescription is checked over its dates, without hours", () => {
  // The acts of 08h00 and 18h00 leave no trace in this period: both ends are the bare dates of the
  // treatment.
  expect(periodMet(absent(may(12)), twiceADay(), ePrescriptionEditingMode.EditPrescription)).toBe(
    "du 10 00h00 au 14 00h00",
  );
});

// The intervals stay as aTreatment makes them, and the error raised for the rhythm must reach the
// caller.
test("sessions must have dates", () => {
  expect(() => periodMet(absent(may(12)), twiceADay(inSessions))).toThrow("répétition par date");
});
