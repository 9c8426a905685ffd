import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import { PrescriptionQueryInfo } from "./PrescriptionQueryInfo.js";

/** Asks what a stop would end, of a prescription or of all those of a patient. */
export class StopPrescriptionSummaryInfo extends PrescriptionQueryInfo {
  override IncludeInvoicedRdvs = true;
  /** For the stop popup, in place of the user's choice. */
  forceStopDate?: Date | null;

  override getQueryReason(): PrescriptionQueryReason {
    return PrescriptionQueryReason.Stop;
  }
}
