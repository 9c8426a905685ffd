import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { eNgapOverInvoicingResponse } from "./eNgapOverInvoicingResponse.js";
import type { eNgapOverInvoicingType } from "./eNgapOverInvoicingType.js";

/** The user's answer for one kind of over-invoicing, and how often it has served. */
export class NgapOverInvoicingResponse {
  /** The added lines that have given way to it at this pass. */
  yieldingLines: InvoiceItem[] = [];
  private treatedCount = 0;
  /** That of the pass before. */
  private backupCount = 0;
  private isApplied = false;

  constructor(
    private readonly overInvoicingType: eNgapOverInvoicingType,
    private readonly response: eNgapOverInvoicingResponse,
  ) {}

  getOverInvoicingType(): eNgapOverInvoicingType {
    return this.overInvoicingType;
  }

  getResponse(): eNgapOverInvoicingResponse {
    return this.response;
  }

  getTreatedOverInvoicingCount(): number {
    return this.treatedCount;
  }

  incrementTreatedOverInvoicingCount(): void {
    this.treatedCount++;
    this.isApplied = true;
  }

  resetTreatedOverInvoicingCount(): void {
    this.treatedCount = 0;
    this.yieldingLines = [];
  }

  backupTreatedOverInvoicingCount(): void {
    this.backupCount = this.treatedCount;
  }

  isTreatedOverInvoicingCountChanged(): boolean {
    return this.treatedCount !== this.backupCount;
  }

  /** At any pass. */
  isAppliedAtLeastOnce(): boolean {
    return this.isApplied;
  }
}
