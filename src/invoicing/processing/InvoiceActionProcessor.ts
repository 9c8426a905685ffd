import { guarded, type Resume, unguarded } from "../../foundation/exceptions/guarded.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { updateWaitPopupMessage } from "../../services/popups/WaitPopupMessageStackManager.js";

export type SuccessCallback = (success: boolean) => void;

/**
 * Takes the invoices of a run one after another, and stops at the first that fails. An exception is shown and fails
 * the run. An instance serves one run, so it may remember an answer for the following invoices.
 */
export abstract class InvoiceActionProcessor {
  /** The caller's own list. Invoices that are split off during the run join it. */
  protected _invoices: Invoice[] = [];
  /** Wraps every callback with which the work on an invoice goes on after a wait. */
  protected _resume: Resume = unguarded;
  private current: Invoice | null = null;
  private position = 0;

  /** Calls back exactly once. */
  protected abstract _processInvoice(invoice: Invoice, callback: SuccessCallback): void;

  /** The text for an open wait popup. */
  protected abstract _getProcessMessage(): string;

  /** Where the invoice in progress stands; after a failure, the one that failed. A split before it moves it on. */
  protected get _invoiceIndex(): number {
    return this.current ? Math.max(this._invoices.indexOf(this.current, this.position), this.position) : 0;
  }

  processInvoices(invoices: Invoice[], callback: SuccessCallback): void {
    guarded(callback, [false], (done, resume) => {
      updateWaitPopupMessage(this._getProcessMessage());
      this._invoices = invoices;
      this._resume = resume;
      this.processFrom(0, done);
    });
  }

  /** The invoice in progress and those after it, to which a decision may extend. */
  protected _getRemainingInvoices(): Invoice[] {
    return this._invoices.slice(this._invoiceIndex);
  }

  private processFrom(index: number, done: SuccessCallback): void {
    const invoice = this._invoices[index];
    if (!invoice) {
      done(true);
      return;
    }
    this.current = invoice;
    this.position = index;
    let isReported = false;
    const goOn = this._resume((success: boolean) => {
      if (isReported) return;
      isReported = true;
      if (success) this.processFrom(this._invoiceIndex + 1, done);
      else done(false);
    });
    this._processInvoice(invoice, goOn);
  }
}
