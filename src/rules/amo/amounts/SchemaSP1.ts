import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { TreatmentCareAgreementResponse } from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { NgapRulesContext } from "../../ngap/NgapRulesContext.js";
import { SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs } from "../loop/SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs.js";
import { zeroFeeError } from "../tariffs/zeroFeeError.js";

const { ActeGratuit, NonRemboursableAMO } = QualifierCode;

/** Schema SP1: the fees, the AMO part and the excess of each line, from its basis and its rate. */
export class SchemaSP1 extends SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs {
  constructor(
    private readonly ngapRulesContext: NgapRulesContext,
    billingContext: BillingContext,
    private readonly heedsAmeB = true,
  ) {
    super(billingContext);
  }

  /** The supplements of free care are worked out from these amounts, and added again afterwards. */
  _applyRulesOnInvoice(): void {
    this._currentInvoice.undoAutomaticSdSmgAdding();
  }

  _applyRulesOnInvoiceItem(): void {
    this.applyRulesOnInvoiceItem(this._currentInvoice, this._currentInvoiceItem);
  }

  override _afterApplyRulesOnAllInvoiceItems(): void {
    this._currentInvoice.updateTotals();
  }

  applyRulesOnInvoiceItem(invoice: Invoice, line: InvoiceItem): void {
    if (line.isAlreadyInvoiced()) return;
    if (line.QualifierCode !== ActeGratuit && isRefusedByAmo(line)) line.setQualifierCode(NonRemboursableAMO);
    if (this.heedsAmeB && invoice.isUnderAmeB()) line.enterAmeB();
    const isOutsideNomenclature = line.AllowanceCode === AllowanceCode.HN;
    if (isOutsideNomenclature) dropQuotation(invoice, line);

    // The fees come first: an act that isn't reimbursed takes them from the basis that it then loses.
    line.updateTotalAmountAccordingToQualifierCode(invoice.SecureType);
    line.updateAmoAmountAccordingToQualifierCode();
    if (line.QualifierCode !== ActeGratuit && line.QualifierCode !== NonRemboursableAMO) {
      // Rules P1 and P2. The care pathway, which could lower the rate, doesn't concern auxiliaries.
      line.updateAmoAmount();
      line.ExceedingAmount = round(line.TotalAmount - line.ReimbursableBasis, 2);
    }

    const isInvoicing = this.ngapRulesContext.ngapEngineMode === eNgapEngineMode.InvoiceCalculation;
    if (isInvoicing && isOutsideNomenclature && line.TotalAmount === 0) {
      throw zeroFeeError("SchemaSP1", line, invoice.Patient);
    }
  }
}

/** A refused agreement also takes the act's increases and travel. */
function isRefusedByAmo(line: InvoiceItem): boolean {
  const isRefused = line.TreatmentCareAgreement?.ResponseCode === TreatmentCareAgreementResponse.Refused;
  return isRefused && (line.AgreementRequired || line.isSecondaryAllowance());
}

/** Only a HAD or SSIAD pays such an act by its coefficient. */
function dropQuotation(invoice: Invoice, line: InvoiceItem): void {
  line.OriginalCoefficient = 0;
  if (invoice.SecureType === SecureType.HadSsiad) return;
  line.InvoiceCoefficient = 1;
  line.Ratio = Ratio.Full;
}
