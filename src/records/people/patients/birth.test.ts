/*
 * Checks birthday validation, age and sex. Two clocks are in play: validation follows the day set
 * in KelmConfig, age follows the device, so each test fakes its own.
 */
import { afterEach, expect, test, vi } from "vitest";
import { ePatientBirthDayValidation } from "../../../codes/people/patients/ePatientBirthDayValidation.js";
import { Gender } from "../../../codes/people/patients/Gender.js";
import { globals } from "../../../shared.js";
import { aPatient } from "../people.fixture.js";
import { Patient } from "./Patient.js";

const { Success, PostCurrentDate, Suspect, ContainsZeros, Invalid } = ePatientBirthDayValidation;

afterEach(() => vi.useRealTimers());

// In 2024 the year 24 becomes 1924, exactly a hundred years back, but 23 would make 101 and
// becomes 2023. That February has 28 days, so the 29th is suspect, yet the century stays written.
test.each([
  ["00/05/1950", ContainsZeros, "00/05/1950"],
  ["01/01/00", ContainsZeros, "01/01/00"],
  ["5/3/50", Invalid, "5/3/50"],
  [null, Invalid, null],
  ["31/04/1950", Suspect, "31/04/1950"],
  ["01/13/1950", Suspect, "01/13/1950"],
  ["05/03/1799", Suspect, "05/03/1799"],
  ["29/02/23", Suspect, "29/02/2023"],
  ["05/03/24", Success, "05/03/1924"],
  ["15/06/2024", Success, "15/06/2024"],
  ["16/06/2024", PostCurrentDate, "16/06/2024"],
])("on 15/06/2024 the birthday %j gives %s and reads %j", (Birthday, result, rewritten) => {
  vi.stubGlobal("KelmConfig", Object.create(globals.KelmConfig, { dateNow: { value: new Date(2024, 5, 15) } }));
  const patient = aPatient({ Birthday });
  expect([patient.correctCenturyAndValidateBirthday(), patient.Birthday]).toEqual([result, rewritten]);
});

// A birthday on the 29th isn't reached on the 28th, hence 22. Day 40 of month 20 still gets an
// age, though validation would call it suspect.
test.each([
  ["28/02/2000", 23],
  ["29/02/2000", 22],
  ["40/20/1950", 73],
  ["5/3/50", -1],
  ["", -1],
])("on 28/02/2023 by the device's clock, who is born on %j is %s", (Birthday, age) => {
  vi.setSystemTime(new Date(2023, 1, 28));
  expect(aPatient({ Birthday }).getAge()).toBe(age);
});

// An empty NIR leaves the sex unknown but counts as a man; "755" is unknown too, yet doesn't.
test.each([
  ["155", Gender.Male, true],
  ["355", Gender.Male, true],
  ["455", Gender.Female, false],
  ["755", Gender.Unknown, false],
  ["", Gender.Unknown, true],
])("the NIR %j tells the sex %s, unless it is stored", (nir, gender, isMan) => {
  expect([aPatient().getGender(nir), Patient.isMan(Gender.Unknown, nir)]).toEqual([gender, isMan]);
  expect(Patient.isMan(Gender.Female, nir)).toBe(false);
});
