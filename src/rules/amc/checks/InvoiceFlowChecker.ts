/*
 * Turns the secure type, the complementary flow and the AMO share of each invoice into the
 * documents it makes. The complementary flow has to be decided beforehand, and an invoice without
 * one is rejected. Correcting or cancelling a DRE bypasses the calculation. Elsewhere, a result
 * that exists on paper alone also moves the real secure type to paper.
 */
import { AmcFlowType, AmcFlowTypeHelper } from "../../../codes/amc/AmcFlowType.js";
import { InvoicingFlowType, InvoicingFlowTypeHelper } from "../../../codes/invoices/InvoicingFlowType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { isPaperSecureType } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { InvoiceActionProcessor, type SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

const { None, Fse_Only, Fsp_Only, Dre_Only, Drp_Only, Dr_HadSsiad, Dr_HorsNomenclature } = InvoicingFlowType;

const isPaperOnly = isOneOf(Drp_Only, Dr_HadSsiad, Dr_HorsNomenclature);

/** Decides which documents each invoice makes, once it is known how its complementary part travels. */
export class InvoiceFlowChecker extends InvoiceActionProcessor {
  constructor(private readonly invoiceContext: InvoiceContext) {
    super();
  }

  protected _getProcessMessage(): string {
    return "Détermination du type de flux...";
  }

  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    // A missing flow counts as None. NoAmcFlow is a different value, a decision that there is no
    // complementary flow, and passes.
    if ((invoice.AmcFlowType ?? AmcFlowType.None) === AmcFlowType.None) {
      throw new InvalidOperationException("Le type de flux AMC doit d'abord être défini.");
    }
    const context = this.invoiceContext;
    if (context.isDreCancellationProcessing() || context.isDreCorrectionProcessing()) invoice.FlowType = Dre_Only;
    else {
      // The flow is computed before anything is assigned, so a combination that is refused leaves
      // the invoice unchanged. The real secure type is read in that computation, which is why it
      // moves to paper afterwards: a visit with InDrp and no AMO part gives Drp_Only first, then
      // Paper.
      const flow = getFlowType(invoice);
      setPropertyValue(invoice, "FlowType", flow);
      if (isPaperOnly(flow) && !isPaperSecureType(invoice.realSecureType)) invoice.setRealSecureType(SecureType.Paper);
    }
    callback(true);
  }
}

function getFlowType(invoice: Invoice): InvoicingFlowType {
  // These two secure types decide alone, whatever the complementary flow: HadSsiad with InDre
  // still gives Dr_HadSsiad.
  if (invoice.SecureType === SecureType.HorsNomenclature) return Dr_HorsNomenclature;
  if (invoice.SecureType === SecureType.HadSsiad) return Dr_HadSsiad;
  // None here means that the complementary needs no document of its own, and the care sheet is
  // then made even without an AMO part.
  const amcDocument = AmcFlowTypeHelper.toInvoicingFlowType(invoice.AmcFlowType);
  const careSheet = isPaperSecureType(invoice.realSecureType) ? Fsp_Only : Fse_Only;
  // Where the mandatory insurer pays nothing, the complementary's document carries the whole invoice.
  const isCareSheetNeeded = amcDocument === None || !invoice.isNoAmoParticipation();
  return InvoicingFlowTypeHelper.combineFlowType(isCareSheetNeeded ? careSheet : None, amcDocument);
}
