import { Hash } from "../../../foundation/objects/Hash.js";
import { eNgapOverInvoicingResponse } from "./eNgapOverInvoicingResponse.js";
import type { eNgapOverInvoicingType } from "./eNgapOverInvoicingType.js";
import type { NgapOverInvoicingResponse } from "./NgapOverInvoicingResponse.js";

const { RemoveCare, MakeCareFree, AllowOverInvoicing } = eNgapOverInvoicingResponse;

/** The user's answer for each kind of over-invoicing. It holds for the whole invoicing, restarts included. */
export class NgapOverInvoicingPreviousResponses extends Hash<eNgapOverInvoicingType, NgapOverInvoicingResponse> {
  saveResponse(response: NgapOverInvoicingResponse): void {
    this.setOrAdd(response.getOverInvoicingType(), response);
  }

  backupTreatedOverInvoicingCounts(): void {
    for (const response of this.getValues()) response.backupTreatedOverInvoicingCount();
  }

  resetTreatedOverInvoicingCounts(): void {
    for (const response of this.getValues()) response.resetTreatedOverInvoicingCount();
  }

  /** Whether an answer that removes acts or makes them free has served more or less often than at the last pass. */
  isAnyTreatedOverInvoicingCountChanged(): boolean {
    return this.answering(RemoveCare, MakeCareFree).some((response) => response.isTreatedOverInvoicingCountChanged());
  }

  isAnyAvoidOverInvoicingResponse(): boolean {
    return this.answering(RemoveCare, MakeCareFree).some((response) => response.isAppliedAtLeastOnce());
  }

  isAnyAllowOverInvoicingResponse(): boolean {
    return this.answering(AllowOverInvoicing).some((response) => response.isAppliedAtLeastOnce());
  }

  private answering(...answers: eNgapOverInvoicingResponse[]): NgapOverInvoicingResponse[] {
    return this.getValues().filter((response) => answers.includes(response.getResponse()));
  }
}
