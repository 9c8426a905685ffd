/*
 * Carries over to the entered lines what the answers did to the added ones. It reads the lines
 * gathered during the pass, so it must run before the counts are reset, which empties them too.
 */
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { EnteredLines } from "../EnteredLines.js";
import { eNgapOverInvoicingResponse } from "./eNgapOverInvoicingResponse.js";
import { eNgapOverInvoicingType } from "./eNgapOverInvoicingType.js";
import type { NgapOverInvoicingPreviousResponses } from "./NgapOverInvoicingPreviousResponses.js";
import type { NgapOverInvoicingResponse } from "./NgapOverInvoicingResponse.js";

/** Applies to the entered lines what the answers have done at this pass. True where that changes any. */
export function keepAnswers(responses: NgapOverInvoicingPreviousResponses, entered: EnteredLines): boolean {
  // Maps every line before looking for a change, as stopping at the first one would leave later
  // lines unapplied.
  const changes = responses
    .getValues()
    .flatMap((response) => response.yieldingLines.map((line) => keepAnswer(response, line, entered)));
  return changes.includes(true);
}

function keepAnswer(response: NgapOverInvoicingResponse, line: InvoiceItem, entered: EnteredLines): boolean {
  // Whatever the answer, the act stays and only its increase goes.
  if (response.getOverInvoicingType() === eNgapOverInvoicingType.FixedNightIncrease) {
    return entered.removeFixedIncrease(line);
  }
  // Allowing the over-invoicing gathers no lines, so what isn't removed here becomes free.
  const isRemoved = response.getResponse() === eNgapOverInvoicingResponse.RemoveCare;
  return isRemoved ? entered.remove(line) : entered.makeFree(line);
}
