import { ePatientBirthDayValidation } from "../../../codes/people/patients/ePatientBirthDayValidation.js";
import type { Gender } from "../../../codes/people/patients/Gender.js";
import { daysInMonth, emptyDate, isEmptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { genderOfNir } from "./gender.js";
import type { Patient } from "./Patient.js";

const { Success, PostCurrentDate, Suspect, ContainsZeros, Invalid } = ePatientBirthDayValidation;

/** The empty date for a text that is no birth date. */
export function getBirthdayDate(this: Patient): Date {
  return Strings.getArrayResultForBirthDayOrNull(this.Birthday, true) ? Strings.toRealDate(this.Birthday) : emptyDate();
}

/** By the device's clock, whatever day the host has set; -1 without a birth date. */
export function getAge(this: Patient): number {
  const birthday = this.getBirthdayDate();
  return isEmptyDate(birthday) ? -1 : Dates.getAge(birthday, new Date());
}

/** A year of two digits gets its century, and keeps it even where the date is then refused. */
export function correctCenturyAndValidateBirthday(this: Patient): ePatientBirthDayValidation {
  if (Strings.isBirthdayDateContainsZeros(this.Birthday, true)) return ContainsZeros;
  const [, day, month, year] = Strings.getArrayResultForBirthDayOrNull(this.Birthday, true) ?? [];
  if (!day || !month || !year) return Invalid;
  const fullYear = withCentury(Number(year));
  if (Number(year) < 100) this.Birthday = `${day}/${month}/${fullYear}`;
  return validateDate(fullYear, Number(month) - 1, Number(day));
}

export function getGender(this: Patient, nir: string | null | undefined): Gender {
  return genderOfNir(nir);
}

/** A patient is taken to be a hundred years old at most. */
function withCentury(year: number): number {
  if (year >= 100) return year;
  return dateNow().getFullYear() - (1900 + year) > 100 ? 2000 + year : 1900 + year;
}

function validateDate(year: number, monthIndex: number, day: number): ePatientBirthDayValidation {
  if (year < 1800 || monthIndex > 11 || day > daysInMonth(year, monthIndex)) return Suspect;
  return new Date(year, monthIndex, day) > dateNow() ? PostCurrentDate : Success;
}
