import { PatientPeriod } from "../../records/people/patients/PatientPeriod.js";
import { EditionViewModel } from "./EditionViewModel.js";

/** The kind of period is a value of the record, so one class of copy serves them all. */
export abstract class PatientPeriodEditionViewModel extends EditionViewModel<PatientPeriod> {
  constructor(period: object | null) {
    super(period, PatientPeriod);
  }
}
