import { RiskType } from "../../../codes/amo/RiskType.js";
import { AlsaceMoselleIndicator } from "../../../codes/invoices/AlsaceMoselleIndicator.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { fsvDateToDate } from "../formats/fsvFields.js";

/** The risk of an invoice is disease. */
export class Group1511 extends FSVGroup {
  /** The date of the accident of private life that caused it, if any. */
  P01: string | null = null;
  /** Whether the regime of Alsace-Moselle applies. */
  P02: string | null = null;

  completeInvoice(invoice: Invoice): void {
    invoice.RiskType = RiskType.Disease;
    invoice.PrivacyAccidentDate = fsvDateToDate(this.P01, true) ?? emptyDate();
    if (this.P02 !== AlsaceMoselleIndicator.Yes) return;
    invoice.LocalPlan = true;
    if (invoice.AmoSupport) invoice.AmoSupport.LocalPlan = true;
  }
}
