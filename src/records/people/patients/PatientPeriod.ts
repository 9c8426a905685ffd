import type { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import { DateRange } from "../../../foundation/objects/DateRange.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import type { Patient } from "./Patient.js";

type Bound = Date | null | undefined;

/** A dated state of a patient. Both days belong to it, and a missing one leaves it open. */
export class PatientPeriod extends MedicalObject {
  static readonly properties = { START_DATE: "StartDate", END_DATE: "EndDate" } as const;

  PatientId?: string | null;
  PatientPeriodType?: ePatientPeriodType | null;
  StartDate?: Date | null;
  EndDate?: Date | null;
  patientName?: string;

  constructor(patient?: Patient | null, type?: ePatientPeriodType | null) {
    super();
    this.PatientPeriodType = type;
    if (!patient) return;
    this.PatientId = patient.Id;
    this.patientName = patient.getFriendlyFullName();
  }

  toDateRange(): DateRange {
    return new DateRange(this.StartDate, this.EndDate);
  }

  /** Whether the period holds a date, or has one of its ends in a range: enclosing the range isn't enough. */
  isInPeriod(...what: [dateOrRange: Bound | DateRange | PatientPeriod] | [start: Bound, end: Bound]): boolean {
    const other = what.length === 2 ? new DateRange(...what) : what[0];
    if (other == null || other instanceof Date) return this.toDateRange().isBetween(other);
    return this.toDateRange().isInRange(other instanceof PatientPeriod ? other.toDateRange() : other);
  }
}
