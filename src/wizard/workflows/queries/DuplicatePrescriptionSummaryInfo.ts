import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import { PrescriptionQueryInfo } from "./PrescriptionQueryInfo.js";

/** Asks what remains to invoice of a prescription that is to be duplicated. */
export class DuplicatePrescriptionSummaryInfo extends PrescriptionQueryInfo {
  constructor(prescriptionId: string) {
    super();
    this.PrescriptionIds = [prescriptionId];
  }

  override getQueryReason(): PrescriptionQueryReason {
    return PrescriptionQueryReason.Duplicate;
  }
}
