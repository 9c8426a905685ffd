import type { eInvoicingHpExecuteMode } from "../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { PrescriptionQueryInfo } from "./PrescriptionQueryInfo.js";

const isForInvoicing = chooseBy<PrescriptionQueryReason, boolean>("kelm.enums.PrescriptionQueryReason", {
  [PrescriptionQueryReason.Invoicing]: true,
  [PrescriptionQueryReason.NotInvoicing]: false,
  [PrescriptionQueryReason.Stop]: false,
});

/** What an invoicing covers. */
export class InvoicingPrescriptionSummaryInfo extends PrescriptionQueryInfo {
  /** Chosen for the whole run, in place of each prescription's own. */
  SecureType?: SecureType | null;
  delayedDegradedSecureType?: boolean;
  InvoicingHpExecuteMode?: eInvoicingHpExecuteMode | null;
  HpExecuteIds?: string[] | null;
  /** The limit for care that is corrected meanwhile. It stays on the client. */
  limitAfterCorrection?: Date | null;

  /** The reason stays on the client: the server always reads `Invoicing`. */
  constructor(public queryReason: PrescriptionQueryReason) {
    super();
  }

  override getQueryReason(): PrescriptionQueryReason {
    return PrescriptionQueryReason.Invoicing;
  }

  isSummaryForInvoicing(): boolean {
    return isForInvoicing(this.queryReason);
  }
}
