/*
 * Holds an appointment's data and adapts how it is rebuilt and sent. On a rebuild, the title and
 * the description are mapped to String. On serialization, the linked patient and professional
 * objects are left out, and the other names follow the base class's rule.
 */
import { RdvCareLocationType } from "../../codes/prescriptions/RdvCareLocationType.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../foundation/model/ValueBag.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import type { Patient } from "../people/patients/Patient.js";
import type { HpExecute } from "../people/professionals/HpExecute.js";
import type { RdvTreatmentCare } from "./RdvTreatmentCare.js";

/** An appointment. */
export class Rdv extends MedicalObject {
  PatientId?: string | null;
  Patient?: Patient | null;
  HpExecuteId?: string | null;
  HpExecute?: HpExecute | null;
  RdvTreatmentCares?: RdvTreatmentCare[] | null;
  RdvDateTime?: Date | null;
  CareLocation: RdvCareLocationType = RdvCareLocationType.None;
  /** In minutes. */
  RdvDuration?: number | null;
  Title?: string | null;
  Description?: string | null;
  IsAllDay = false;
  ZoneId?: string | null;

  override ctorMappings(received: object): CtorMappings {
    // One mapping serves both texts, so they are converted alike.
    const text = new CtorMappingInfoObject(String);
    return { ...super.ctorMappings(received), Title: text, Description: text };
  }

  /** The patient and the professionals travel by their identifiers only. */
  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    // The two names are ruled out before the base class is asked, so it can't let them back in.
    // PatientId and HpExecuteId aren't stopped here.
    return name !== "Patient" && name !== "HpExecute" && super._isPropertySerializable(name, bag);
  }
}
