import { ResultBase } from "../../foundation/requests/ResultBase.js";

/** Brings the invoices whose payments and rejections are followed, with their professionals and patients. */
export class InvoiceTrackingContextResult extends ResultBase {
  Context: object | null = null;
}
