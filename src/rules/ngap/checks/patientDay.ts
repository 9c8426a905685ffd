import { datePart } from "../../../foundation/dates/arithmetic.js";
import type { Patient } from "../../../records/people/patients/Patient.js";

/** A key for the rules that count a patient's acts by the day. */
export const patientDay = (patient: Patient | null | undefined, date: Date): string =>
  `${patient?.Id}|${datePart(date).getTime()}`;
