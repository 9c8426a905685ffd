/*
 * Links an appointment to a care act, with room for an identifier and an object on each side; a
 * new link starts in the Created state.
 */
import { eRdvTreatmentCareState } from "../../codes/planning/eRdvTreatmentCareState.js";
import { MedicalObject } from "../core/MedicalObject.js";
import type { TreatmentCare } from "../prescriptions/cares/TreatmentCare.js";
import type { Rdv } from "./Rdv.js";

/** One care act to be given at one appointment. */
export class RdvTreatmentCare extends MedicalObject {
  State: eRdvTreatmentCareState = eRdvTreatmentCareState.Created;
  RdvId?: string | null;
  TreatmentCareId?: string | null;
  Rdv?: Rdv | null;
  TreatmentCare?: TreatmentCare | null;
}
