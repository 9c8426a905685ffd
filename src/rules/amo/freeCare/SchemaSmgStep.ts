import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { all } from "../../../foundation/lists/querying.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs } from "../loop/SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs.js";

/** A step of the finalisation of free medical care (SMG). Each has rules for the invoice or for its lines, not both. */
export abstract class SchemaSmgStep extends SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs {
  _applyRulesOnInvoice(): void {}

  _applyRulesOnInvoiceItem(): void {}

  /** Free care under an agreed amount, unless all its lines are SGS. */
  _isSmgInvoiceToTreat({ RiskType: risk, SmgAmount, InvoiceItems }: Invoice): boolean {
    if (risk !== RiskType.FreeCare || (SmgAmount ?? 0) === 0) return false;
    return !all(InvoiceItems, (line) => line.AllowanceCode === AllowanceCode.SGS);
  }
}
