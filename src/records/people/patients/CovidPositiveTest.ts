import { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import type { Patient } from "./Patient.js";
import { PatientPeriod } from "./PatientPeriod.js";

/** The days that follow a patient's positive Covid test. */
export class CovidPositiveTest extends PatientPeriod {
  constructor(patient?: Patient | null) {
    super(patient, ePatientPeriodType.CovidPositiveTest);
  }
}
