import type { ePrescriptionSavingMode } from "../../../codes/prescriptions/ePrescriptionSavingMode.js";
import type { Ged } from "../../../records/documents/Ged.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";

/** A prescription on its way to the server, and how it is to be saved. */
export class PrescriptionSavingInfo {
  /** Without it the server leaves the prescription's documents as they are. */
  DocumentsToUse = false;
  Documents: Ged[] = [];
  PrescriptionToSave?: Prescription;
  /** The prescription that it derives from or replaces. */
  OriginalPrescriptionId?: string | null;
  SavingMode?: ePrescriptionSavingMode;
  /** From when a duplicate takes over the appointments. */
  RdvsTransferStartDateTime?: Date | null;
  RdvsIncludedInPrescriptionToSave?: boolean;
}
