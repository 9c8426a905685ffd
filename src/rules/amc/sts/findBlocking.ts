import { toInteger } from "../../../foundation/texts/conversions.js";
import type { STSDiagnosis } from "../../../records/groups/sts/STSDiagnosis.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

/** What keeps the STS from pricing an invoice. */
export interface Blocking {
  readonly diagnosis: STSDiagnosis;
  /** By what the diagnosis itself says, wherever it is attached. */
  readonly isOnLine: boolean;
  /** "Acte n° 2 de la facture n° 57", or the invoice alone. */
  readonly subject: string;
}

/** The invoice's own diagnosis counts before the worst of its lines. */
export function findBlocking(invoice: Invoice): Blocking | null {
  const diagnosis = [invoice.stsDiag, invoice.getInvoiceItemsHighestLevelStsDiag()].find((candidate) =>
    candidate?.isBlockingLevel(),
  );
  if (!diagnosis) return null;
  const lineNumber = toInteger(diagnosis.getLevelFirstGroup3750().P03);
  const isOnLine = lineNumber > 0;
  const { InvoiceNumber } = invoice;
  const subject = isOnLine ? `Acte n° ${lineNumber} de la facture n° ${InvoiceNumber}` : `Facture n° ${InvoiceNumber}`;
  return { diagnosis, isOnLine, subject };
}
