import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { required } from "../../../foundation/objects/required.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { SchemaSmgStep } from "./SchemaSmgStep.js";

/** Schema VF06: what the supplements carry is taken off the fees of the lines, one after another. */
export class SchemaSMG_VF06 extends SchemaSmgStep {
  /** Rule RG_VF408: what the lines before the current one haven't given up. */
  private sdSmgRemainingAmount = 0;

  override _applyRulesOnInvoice(): void {
    this.sdSmgRemainingAmount = this._currentInvoice.sdSmgAmount;
  }

  /** Rule RG_VF409. */
  override _applyRulesOnInvoiceItem(): void {
    const line = this._currentInvoiceItem;
    startFromSavedAmounts(line);
    if (this._currentInvoice.RiskType !== RiskType.FreeCare) return;

    const fees = line.TotalAmount;
    const reduced = required(line, "allowance").isSdSmg() ? 0 : fees - this.sdSmgRemainingAmount;
    line.TotalAmount = round(Math.max(reduced, line.TotalAmo), 2);
    this.sdSmgRemainingAmount = round(this.sdSmgRemainingAmount - (fees - line.TotalAmount), 2);
    // The formatting refuses a line of free care without a qualifier.
    if (line.QualifierCode === QualifierCode.None) line.QualifierCode = QualifierCode.AccordSMG;
  }
}

/** The first run saves the amounts, so that it can be run again or undone. */
function startFromSavedAmounts(line: InvoiceItem): void {
  line.totalAmountBeforeSdSmg ??= line.TotalAmount;
  line.totalAmoBeforeSdSmg ??= line.TotalAmo;
  line.TotalAmount = line.totalAmountBeforeSdSmg;
  line.TotalAmo = line.totalAmoBeforeSdSmg;
  if (line.exceedingAmountBeforeSdSmg != null) return;
  line.exceedingAmountBeforeSdSmg = line.ExceedingAmount;
  line.ExceedingAmount = 0;
}
