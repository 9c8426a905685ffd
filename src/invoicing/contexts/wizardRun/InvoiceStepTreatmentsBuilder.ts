import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { first } from "../../../foundation/lists/elements.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InvoiceStepContext } from "./InvoiceStepContext.js";

/** Makes the prescription of a run ready to be saved. Its appointments are the server's to create. */
export class InvoiceStepTreatmentsBuilder {
  /** The run's own prescription, completed by its identifiers. */
  buildPrescription(context: InvoiceStepContext): Prescription {
    const prescription = first(context.treatments);
    prescription.Id ||= Guid.newGuid();
    if (prescription.AmcSupport) prescription.AmcSupportId = prescription.AmcSupport.Id;
    else prescription.AmcSupportSourceType = RightsSupportType.None;
    return prescription;
  }
}
