import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { describePrescription } from "./describePrescription.js";
import { type ApplyRulesCallback, SchemaCdcSvBaseAbs } from "./SchemaCdcSvBaseAbs.js";

const { Success, RetryInvoices, RetryThisInvoice, RetryInvoiceItems, RetryThisInvoiceItem } = CdcSvRuleApplyResult;

/** Lines that may share an invoice. */
export interface InvoiceItemGroup<Key> {
  readonly key: Key;
  readonly items: readonly InvoiceItem[];
}

/** A schema that takes the invoices in turn: the rules of the invoice, those of each line, then the split. */
export abstract class SchemaCdcSvApplyRulesAbs<Key = unknown> extends SchemaCdcSvBaseAbs {
  _invoiceIndex = 0;
  _invoiceItemIndex = 0;

  private invoice: Invoice | null = null;
  private invoiceItem: InvoiceItem | null = null;
  /** False once only the rules of the lines remain, from `_invoiceItemIndex` on. */
  private areInvoiceRulesDue = true;

  abstract _applyRulesOnInvoice(): void;

  abstract _applyRulesOnInvoiceItem(): void;

  /** Each group after the first moves to an invoice of its own. */
  abstract _getCurrentInvoiceItemsGroupedBy(): readonly InvoiceItemGroup<Key>[];

  /** Adjusts an invoice to the group that it now holds, be it the only one. */
  abstract _updateClonedInvoiceFromGroupBy(invoice: Invoice, group: InvoiceItemGroup<Key>): void;

  _afterApplyRulesOnAllInvoiceItems(): void {}

  get _currentInvoice(): Invoice {
    if (!this.invoice) throw new InvalidOperationException("Aucune facture n'est en cours de traitement.");
    return this.invoice;
  }

  get _currentInvoiceItem(): InvoiceItem {
    if (!this.invoiceItem) throw new InvalidOperationException("Aucun acte n'est en cours de traitement.");
    return this.invoiceItem;
  }

  /** A run that asks nothing calls back before this returns. */
  applyRules(invoices: Invoice[], callback: ApplyRulesCallback): void {
    this._applyRulesCore(invoices, callback);
  }

  _applyRulesOnAllInvoices(): void {
    for (let invoice = this._invoices[this._invoiceIndex]; invoice; invoice = this._invoices[++this._invoiceIndex]) {
      this.invoice = invoice;
      this.applyRulesOn(invoice);
      this._afterApplyRulesOnAllInvoiceItems();
      this.regroup(invoice);
    }
    this._applyRulesResultCallback(Success);
  }

  /** Markup that follows the words "la prescription" in a message. */
  _getCurrentInvoicePrescriptionInfosTextHtml(): string {
    return this.invoice ? describePrescription(this.invoice) : "";
  }

  protected override rewind(result: CdcSvRuleApplyResult): void {
    if (result === RetryInvoices) this._invoiceIndex = 0;
    if (result === RetryInvoiceItems) this._invoiceItemIndex = 0;
    if (result === RetryInvoices || result === RetryThisInvoice) this.areInvoiceRulesDue = true;
    if (result === RetryInvoiceItems || result === RetryThisInvoiceItem) this.areInvoiceRulesDue = false;
  }

  private applyRulesOn(invoice: Invoice): void {
    if (this.areInvoiceRulesDue) {
      this._invoiceItemIndex = 0;
      this._applyRulesOnInvoice();
    }
    this.areInvoiceRulesDue = false;
    for (; this._invoiceItemIndex < invoice.InvoiceItems.length; this._invoiceItemIndex++) {
      this.invoiceItem = invoice.InvoiceItems[this._invoiceItemIndex] ?? null;
      this._applyRulesOnInvoiceItem();
    }
    this.areInvoiceRulesDue = true;
  }

  private regroup(invoice: Invoice): void {
    const groups = this._getCurrentInvoiceItemsGroupedBy();
    if (groups.length > 1) {
      this.split(invoice, groups);
      return;
    }
    if (groups[0]) this._updateClonedInvoiceFromGroupBy(invoice, groups[0]);
    invoice.updateTotals();
    invoice.updateExemptionCode();
  }

  /** The clones go ahead of the invoice, where the run doesn't meet them again. */
  private split(invoice: Invoice, groups: readonly InvoiceItemGroup<Key>[]): void {
    for (const [i, group] of groups.entries()) {
      const part = i === 0 ? invoice : invoice.clone();
      part.takeInvoiceItems(group.items);
      this._updateClonedInvoiceFromGroupBy(part, group);
      part.updatePeriod();
      part.updateItemsLineNumber();
      part.updateTotals();
      part.updateExemptionCode();
      if (part !== invoice) this._invoices.splice(this._invoiceIndex++, 0, part);
    }
  }
}
