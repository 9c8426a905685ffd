import type { Patient } from "../../records/people/patients/Patient.js";

/** The user may swap the two files on the page, so the deleted one need not be the one that was proposed. */
export type FusionCallback = (success: boolean, merged: Patient | null, deletedPatientId: string | null) => void;

/** What the server's page that merges two patients' files receives. */
export class FusionPageControllerModel {
  constructor(
    readonly onPopupClosed: FusionCallback,
    readonly isReadOnly = false,
  ) {}
}
