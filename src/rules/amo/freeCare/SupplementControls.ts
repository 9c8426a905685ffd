import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import { SchemaSC1 } from "../controls/SchemaSC1.js";
import type { SchemaCdcSvBaseAbs } from "../loop/SchemaCdcSvBaseAbs.js";

const { RetryThisInvoice, RetryThisInvoiceItem } = CdcSvRuleApplyResult;

/**
 * The controls of SC1 that a supplement of free care must pass. They have no run of their own: their questions are
 * put by the schema that builds the supplements, and only the answers are kept here.
 */
export class SupplementControls extends SchemaSC1 {
  constructor(private readonly running: SchemaCdcSvBaseAbs) {
    super(running._billingContext);
  }

  /** Schema VF05_02_02. */
  control(invoice: Invoice, supplement: InvoiceItem): void {
    this.r2("RG_IP_R2", "RG_IP_R2bis", invoice, supplement);
    this.r12(invoice, supplement);
  }

  override _askQuestion(...question: Parameters<SchemaCdcSvBaseAbs["_askQuestion"]>): void {
    this.running._askQuestion(...question);
  }

  /** The supplement isn't on the invoice yet: to try it again is to build it again. */
  override _ManageCdcSvRuleApplyResult(result: CdcSvRuleApplyResult, failure: CdcSvRuleException | null): void {
    this.running._ManageCdcSvRuleApplyResult(result === RetryThisInvoiceItem ? RetryThisInvoice : result, failure);
  }
}
