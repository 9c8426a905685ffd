import { ResultBase } from "../../../foundation/requests/ResultBase.js";

/** Brings the invoices that the server has built. */
export class InvoiceContextResult extends ResultBase {
  /** As received; an `InvoicingInvoiceContext` is built from it. */
  Context: object | null = null;
}
