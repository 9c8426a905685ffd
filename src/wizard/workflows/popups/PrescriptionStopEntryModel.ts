/*
 * Proposes a moment for stopping prescriptions, keeps it in a field that can be changed, and
 * finally pairs the field's current value with the ids that the summary gives.
 */
import { dateTimeNow } from "../../../foundation/objects/Values.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import type { PrescriptionToStopInfo } from "../queries/PrescriptionToStopInfo.js";

/** The choice of the moment from which the appointments of prescriptions are deleted. */
export class PrescriptionStopEntryModel {
  stopDateTime: Date | null;

  constructor(
    readonly isStopFromPatient: boolean,
    readonly summary: InvoicablePrescriptionSummaryInfo,
    readonly forceStopDate: Date | null,
    readonly prescriptionToStop: PrescriptionToStopInfo | null,
  ) {
    // A forced date takes precedence. Otherwise the moment is that of the model's creation, not of
    // its confirmation.
    this.stopDateTime = forceStopDate ?? dateTimeNow();
  }

  buildPrescriptionStopSummaryInfo(): { PrescriptionIds: string[]; StopDateTime: Date | null } {
    return { PrescriptionIds: this.summary.getPrescriptionIdsToStop(), StopDateTime: this.stopDateTime };
  }
}
