import type { Resume } from "../../../../foundation/exceptions/guarded.js";
import type { SuccessCallback } from "../../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import type { PhaseAmcManager } from "../PhaseAmcManager.js";

/** One action of the user on the complementary part, while it is carried out. */
export interface Correction {
  readonly manager: PhaseAmcManager;
  readonly invoice: Invoice;
  /** Null for the invoice as a whole. */
  readonly line: InvoiceItem | null;
  /** Ends the action, and says whether it was carried out. */
  readonly done: SuccessCallback;
  readonly resume: Resume;
}
