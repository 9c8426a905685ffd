/*
 * Checks which hours are proposed for a treatment, from two sources: the hours sent by the server,
 * built by `served`, and those of the prescription's other treatments, built by `own`. Both are
 * merged by chooseProposedHours, and `proposed` turns the result into short texts such as "8h 3",
 * the hour and the distance in days from 10 March.
 */
import { expect, test } from "vitest";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import {
  aCare,
  aPrescription,
  aTreatment,
  march,
  receivedHour,
} from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentProposedHour } from "../../../records/prescriptions/treatments/TreatmentProposedHour.js";
import { chooseProposedHours, getHoursOfOtherTreatments } from "./proposedHours.js";

const begin = march(10);
/**
 * It is in each prescription that `own` builds, yet must not propose an hour to itself.
 */
const edited = aTreatment({ Id: "edited", CareBeginDate: begin });
const other = (first: number, last: number | null, values: Partial<Treatment> = {}) =>
  aTreatment({ Id: `t${first}`, CareBeginDate: march(first), CareEndDate: last ? march(last) : null, ...values });
const own = (...treatments: Treatment[]) =>
  getHoursOfOtherTreatments(aPrescription({ Treatments: [edited, ...treatments] }), edited, begin);
/**
 * A distance of 0 counts as future.
 */
const served = (hours: number, DifferenceInDays: number) =>
  Object.assign(new TreatmentProposedHour(), {
    Hour: receivedHour(hours),
    DifferenceInDays,
    FutureTreatment: DifferenceInDays >= 0,
  });
const proposed = (hours: TreatmentProposedHour[]) =>
  chooseProposedHours(hours, 5).map(
    ({ Hour, DifferenceInDays }) => `${Hour && formatDate(Hour, "H")}h ${DifferenceInDays}`,
  );

// Distances run from the 10th: a start on the 13th gives 3, a start on the 5th of a treatment
// still running gives -5, and an end on the 8th gives -2.
test.each([
  ["the next treatment", [other(20, 25), other(13, 15), other(1, 8)], "8h 3"],
  ["a running treatment, before one that is over", [other(1, 9), other(5, 12)], "8h -5"],
  ["the last one that ended", [other(3, null), other(1, 4), other(2, 8)], "8h -2"],
])("an hour that treatments share comes from %s, not from the server", (_, treatments, hour) => {
  // The server's hour has distance 0, the nearest possible, and still loses to the treatments'
  // own.
  expect(proposed([served(8, 0), ...own(...treatments)])).toEqual([hour]);
});

test("of the server's hours of one time the closest is kept", () => {
  // An hour ahead goes before a past one, even a nearer one: at 8h, 4 beats both -1 and 9. At 9h
  // both are past, and -2 is the nearer.
  expect(proposed([served(8, -1), served(8, 9), served(8, 4), served(9, -7), served(9, -2)])).toEqual([
    "8h 4",
    "9h -2",
  ]);
});

test("the five best are shown in the order of the day", () => {
  const hours = [served(20, 1), served(6, -9), served(7, -1), served(12, 30), served(10, -3), served(18, 0)];
  // Seven hours compete. The three ahead stay, then -1 and the prescription's own -8, which goes
  // before the server's nearer -3. So 10h and 6h drop out.
  expect(proposed([...hours, ...own(other(1, 2))])).toEqual(["7h -1", "8h -8", "12h 30", "18h 0", "20h 1"]);
});

test("the acts of a passage make one hour; sessions, deleted records and acts without an hour make none", () => {
  // Of the first treatment's three acts two share eight o'clock, though one carries its own date,
  // and the third has no hour: hence a count of 2.
  const hours = own(
    other(11, 12, { TreatmentCares: [aCare(), aCare({ Hour: march(1, 8) }), aCare({ Hour: null })] }),
    other(12, 13, { CareDurationType: CareDurationType.Rdvs }),
    other(13, 14, { isDeleted: true }),
  );
  expect(hours.map(({ Description }) => Description)).toEqual(["2 X INJ"]);
});
