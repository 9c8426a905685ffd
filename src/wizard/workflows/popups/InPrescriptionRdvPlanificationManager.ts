import type { RdvItem } from "../../../records/planning/agenda/RdvItem.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

/** Plans the sessions of a treatment that is being edited. It belongs to the agenda of the web pages. */
export interface InPrescriptionRdvPlanificationManager {
  savePlanification(callback: (success: boolean) => void): void;
  /** The window has closed after a successful save. */
  planificationSaved(): void;
}

export type InPrescriptionRdvPlanificationManagerClass = new (
  prescription: Prescription,
  treatment: Treatment,
  plannedRdvs: RdvItem[],
  loadedRdvs: RdvItem[],
) => InPrescriptionRdvPlanificationManager;
