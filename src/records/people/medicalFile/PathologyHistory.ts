import { MedicalObject } from "../../core/MedicalObject.js";

/** A pathology as noted for a patient. */
export class PathologyHistory extends MedicalObject {
  ManuallyCreated?: boolean | null;

  getOriginText(): string {
    return this.ManuallyCreated ? "Fiche patient" : "Prescription";
  }
}
