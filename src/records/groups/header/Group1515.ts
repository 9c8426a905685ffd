import { RiskType } from "../../../codes/amo/RiskType.js";
import { engine } from "../../../shared.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { toNumber } from "../formats/fsvFields.js";

/** The invoice is for free medical care (SMG). */
export class Group1515 extends FSVGroup {
  /** The amount that the scheme has agreed to. */
  P01: string | null = null;

  completeInvoice(invoice: Invoice): void {
    invoice.RiskType = RiskType.FreeCare;
    invoice.AmoSupport ??= new engine.AmoSupport();
    invoice.AmoSupport.SmgSupport = true;
    invoice.AmoSupport.SmgAmount = toNumber(this.P01, true);
  }
}
