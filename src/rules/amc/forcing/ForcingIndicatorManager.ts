import { ForcageIndic1 } from "../../../codes/invoices/ForcageIndic1.js";
import { ForcageIndic2 } from "../../../codes/invoices/ForcageIndic2.js";
import { isDegradedInvoicing, isFseWithVitale } from "../../../codes/secureTypes/secureTypeRequirements.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { markAmcDomain } from "./amcDomain.js";
import { markAmoDomain, markAmoService } from "./amoDomain.js";
import { clearLineIndicators, markLine } from "./lineIndicators.js";

/**
 * Derives the four indicators by which an electronic invoice says where it departs from the published tables or from
 * the card. Both operations call back before they return, and leave their errors to the caller.
 */
export class ForcingIndicatorManager {
  constructor(private readonly invoiceContext: InvoiceContext) {}

  /** Adds to the letters that the AMO phase has set: one whose reason has gone stays. */
  checkForcingIndicators(invoices: readonly Invoice[], callback: SuccessCallback): void {
    for (const invoice of invoices) this.check(invoice);
    callback(true);
  }

  /** Derives anew the invoice's letters that depend on its complementary. */
  recheckInvoiceLevelAmcDomainForcingIndicators(invoices: readonly Invoice[], callback: SuccessCallback): void {
    for (const invoice of invoices) {
      invoice.removeInvoiceLevelAmcDomainForcingIndicators();
      if (!isFseWithVitale(invoice.realSecureType)) continue;
      markAmoService(invoice);
      markAmcDomain(invoice);
    }
    callback(true);
  }

  /** Without a card there is nothing that the invoice could depart from, but its acts still answer to the tables. */
  private check(invoice: Invoice): void {
    const tables = this.invoiceContext.requireBillingContext();
    const hasCard = isFseWithVitale(invoice.realSecureType);
    if (hasCard) {
      markAmoDomain(invoice, tables);
      markAmcDomain(invoice);
    } else {
      invoice.setAmoForcing_1(ForcageIndic1.None);
      invoice.setAmcForcing_2(ForcageIndic2.None);
    }
    const isElectronic = hasCard || isDegradedInvoicing(invoice.realSecureType);
    for (const line of invoice.InvoiceItems) {
      if (isElectronic) markLine(line, invoice, tables);
      else clearLineIndicators(line);
    }
  }
}
