import { TopPreventionPlan } from "../../../codes/amo/TopPreventionPlan.js";
import type { InvoiceItem } from "../../invoices/line/InvoiceItem.js";
import { LineComplement } from "./LineComplement.js";

/** Whether an act belongs to a prevention scheme that both insurers share. */
export class Group2030 extends LineComplement {
  /** The scheme's qualifier. */
  P03: string | null = null;

  completeInvoiceItem(item: InvoiceItem): void {
    item.PreventionQualifier = this.P02?.trim() === TopPreventionPlan.Yes ? (this.P03?.trim() ?? "") : null;
  }
}
