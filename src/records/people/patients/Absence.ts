import { eAbsenceReason, eAbsenceReasonHelper } from "../../../codes/people/patients/eAbsenceReason.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import type { Patient } from "./Patient.js";

/** A time during which a patient gets no care. */
export class Absence extends MedicalObject {
  static readonly properties = { REASON: "Reason", REASON_TEXT: "ReasonText", END_DATE_TIME: "EndDateTime" } as const;

  Reason: eAbsenceReason = eAbsenceReason.Unknown;
  ReasonText?: string | null;
  StartDateTime?: Date | null;
  /** Null while the end isn't known. */
  EndDateTime?: Date | null;
  PatientId?: string | null;
  /** Null where the patient came without a timeline, empty or not. */
  HasTimeline?: boolean | null;
  /** Also tell the colleagues through the care-record app. */
  AddNodrelTransmission?: boolean | null;
  patientName?: string;

  constructor(patient?: Patient | null) {
    super();
    if (patient) this.setPatientProperties(patient);
  }

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), ReasonText: new CtorMappingInfoObject(String) };
  }

  setPatientProperties(patient: Patient): void {
    this.patientName = patient.getFriendlyFullName();
    this.HasTimeline = patient.Timeline ? patient.Timeline.length > 0 : null;
    this.AddNodrelTransmission = this.HasTimeline;
    this.PatientId = patient.Id;
  }

  _isReasonTextRequired(): boolean {
    return this.Reason === eAbsenceReason.Other;
  }

  getFullReason(): string {
    const label = eAbsenceReasonHelper.toText(this.Reason);
    return this.ReasonText ? `${label} (${this.ReasonText})` : label;
  }
}
