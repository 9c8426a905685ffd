import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { STSAssistanceContent } from "../../groups/sts/STSAssistanceContent.js";
import type { Invoice } from "../invoice/Invoice.js";
import { addInvoicingGroups } from "./addInvoicingGroups.js";
import { buildStsGroups } from "./buildStsGroups.js";

/** The input of the formatting function. After an STS call it is their answer, which can then serve no other call. */
export function toFsvGroups(this: Invoice): STSAssistanceContent {
  const buffer = this.stsBuffer;
  if (!buffer) return addInvoicingGroups(this, new STSAssistanceContent(), false);
  takeLineGroups(this, buffer);
  writeAmcAmounts(this, buffer);
  if (!buffer.isPreparedForInvoicing()) buffer.prepareForFormaterFacture();
  return buffer;
}

/** The input of the next STS call. The invoice keeps no buffer until the STS have answered. */
export function toStsGroups(this: Invoice): STSAssistanceContent {
  const buffer = this.stsBuffer;
  if (!buffer) return buildStsGroups(this);
  if (buffer.isPreparedForInvoicing()) {
    throw new InvalidOperationException(
      "Le buffer a été préparé pour un appel à SSV FormaterFacture.\n\nIl ne peut plus être utiliser pour un appel aux API STS.",
    );
  }
  takeLineGroups(this, buffer);
  return buffer;
}

/** What is claimed is what is saved, whatever was left for the STS to fill or wasn't taken from them. */
function writeAmcAmounts({ InvoiceItems, TotalAmc, TotalAmcMax }: Invoice, buffer: STSAssistanceContent): void {
  for (const line of InvoiceItems) line.stsBuffer?.setAmcAmount(line.TotalAmc);
  buffer.setAmcAmount(TotalAmc, TotalAmcMax);
}

/** The acts screen edits copies, so only the lines know their current groups. */
function takeLineGroups(invoice: Invoice, buffer: STSAssistanceContent): void {
  buffer.G16X0 = orderBy(invoice.InvoiceItems, (line) => line.LineNumber).map(({ stsBuffer, LineNumber }) => {
    if (!stsBuffer) throw new InvalidOperationException(`Le buffer STS est manquant sur l'acte n° ${LineNumber}.`);
    return stsBuffer;
  });
}
