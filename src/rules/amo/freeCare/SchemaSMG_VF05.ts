import { ForcageIndic1 } from "../../../codes/invoices/ForcageIndic1.js";
import { getAllowance } from "../../../records/acts/lookups/rows.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { SchemaST } from "../rates/SchemaST.js";
import { SchemaSmgStep } from "./SchemaSmgStep.js";
import { SupplementControls } from "./SupplementControls.js";
import { buildSupplement, findSupplementSupports, insertSupplement, priceSupplement } from "./supplementLines.js";

/** Schema VF05: the supplements of free care (SD_SMG), one for the acts that the AMO reimburses and one for the rest. */
export class SchemaSMG_VF05 extends SchemaSmgStep {
  private readonly controls = new SupplementControls(this);

  override _applyRulesOnInvoice(): void {
    const invoice = this._currentInvoice;
    if (!this._isSmgInvoiceToTreat(invoice) || !this.regle_RG_VF_R40(invoice)) return;
    // A control may stop at a question, so the invoice gets its supplements only once all have passed.
    // Rule RG_VF_B2: the first carries the whole amount.
    const supplements = findSupplementSupports(invoice, this._billingContext.allowances).map(
      (support, i) => [this.prepareSupplement(invoice, support, i === 0 ? invoice.sdSmgAmount : 0), support] as const,
    );
    for (const [line, support] of supplements) insertSupplement(invoice, line, support);
  }

  /** Whether supplements are due. A row of table 30 that the practice added itself forces the invoice. */
  private regle_RG_VF_R40(invoice: Invoice): boolean {
    if (invoice.sdSmgAmount > 0) return true;
    const { allowanceSmgs } = this._billingContext;
    const rows = invoice.InvoiceItems.flatMap((line) => getAllowance(allowanceSmgs, line.AllowanceCode) ?? []);
    if (rows.some((row) => !row.IsCdcSv)) invoice.setAmoForcing_1(ForcageIndic1.Z_3218);
    return rows.some((row) => row.IsSubjectToSmgExtraAmount);
  }

  /** Schema VF05_02. */
  private prepareSupplement(invoice: Invoice, support: InvoiceItem, price: number): InvoiceItem {
    const line = buildSupplement(invoice, support, this._billingContext.allowances);
    this.controls.control(invoice, line);
    this.regle_RG_VF_T3(invoice, line);
    priceSupplement(line, price);
    return line;
  }

  private regle_RG_VF_T3(invoice: Invoice, line: InvoiceItem): void {
    const rates = new SchemaST(this._billingContext);
    const infos = rates.getInfosAtReferenceDate(invoice);
    infos.initialQualifierCode = line.QualifierCode;
    const rate = rates.regle_T03(invoice, infos);
    if (rate) rates.setAmoRateInfos(line, rate);
  }
}
