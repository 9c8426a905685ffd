import { min } from "../../../foundation/lists/ordering.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import { PrescriptionDuplicateInfo } from "../queries/PrescriptionDuplicateInfo.js";

/** The choice of the date from which a copy takes over a prescription's appointments. */
export class PrescriptionDuplicateEntryModel {
  rdvsTransferStartDateTime: Date | null;

  constructor(
    readonly summary: InvoicablePrescriptionSummaryInfo,
    readonly prescriptionId: string,
  ) {
    this.rdvsTransferStartDateTime = summary.getNotInvoicedCarePeriodDateRange().min ?? firstHeldBack(summary);
  }

  buildPrescriptionDuplicateInfo(): PrescriptionDuplicateInfo {
    return new PrescriptionDuplicateInfo(this.prescriptionId, this.rdvsTransferStartDateTime);
  }
}

/** All that remains may be appointments that can't be invoiced for now. */
function firstHeldBack(summary: InvoicablePrescriptionSummaryInfo): Date | null {
  const periods = [
    summary.InvoicableArchivedRdvPeriodInfo,
    summary.InvoicableNotDoneRdvPeriodInfo,
    summary.InvoicablePastDeathDateRdvPeriodInfo,
  ];
  return min(periods.flatMap((period) => (period?.RdvCount && period.PeriodBegin) || []));
}
