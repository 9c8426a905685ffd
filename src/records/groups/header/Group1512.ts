import { RiskType } from "../../../codes/amo/RiskType.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { fsvDateToDate } from "../formats/fsvFields.js";

/** The risk of an invoice is maternity. */
export class Group1512 extends FSVGroup {
  /** The presumed date of the pregnancy. */
  P01: string | null = null;

  completeInvoice(invoice: Invoice): void {
    invoice.RiskType = RiskType.Maternity;
    invoice.MaternityDate = fsvDateToDate(this.P01 ?? "");
  }
}
