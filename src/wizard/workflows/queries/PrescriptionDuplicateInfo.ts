import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";

/** How a copy takes over from a prescription that is partly invoiced. */
export class PrescriptionDuplicateInfo {
  /** The copy, once it is loaded. */
  prescriptionToDuplicate?: Prescription;

  constructor(
    readonly originalPrescriptionId: string,
    /** The appointments from then on pass to the copy. */
    readonly rdvsTransferStartDateTime: Date | null,
  ) {}
}
