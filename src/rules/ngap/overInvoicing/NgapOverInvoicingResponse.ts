import type { eNgapOverInvoicingResponse } from "./eNgapOverInvoicingResponse.js";
import type { eNgapOverInvoicingType } from "./eNgapOverInvoicingType.js";

/** The user's answer for one kind of over-invoicing, and how often it has served. */
export class NgapOverInvoicingResponse {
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
