import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import type { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { all } from "../../../foundation/lists/querying.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { withCurrentAmoParts } from "../../../invoicing/processing/AmoPhaseRerun.js";
import { InvoiceActionProcessor, type SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import { runInTurn, type Task } from "../../../invoicing/processing/runInTurn.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { InvoiceAmcFlowChecker } from "../checks/InvoiceAmcFlowChecker.js";
import { InvoiceFlowChecker } from "../checks/InvoiceFlowChecker.js";
import type { OnSelected } from "./AmcFormulaSelectorAbs.js";
import { applyMissingFormula } from "./applyMissingFormula.js";
import { applyImposedFormula } from "./imposedFormula.js";

/** Prices the complementary part of each act. What the engine's formulas and the STS have in common is here. */
export abstract class InvoiceAmcAmountPricing extends InvoiceActionProcessor {
  constructor(
    protected readonly _invoiceContext: InvoiceContext,
    protected readonly _phaseAmcMode: PhaseAmcMode,
  ) {
    super();
  }

  /** Keeps the invoices that still wait for this kind of pricing. */
  abstract getInvoiceFilter(): (invoice: Invoice) => boolean;

  protected abstract _isPricingBySts(): boolean;

  /** For an invoice of which no act has a formula. */
  protected abstract _selectAmcFormulaAndApplyIt(invoice: Invoice, callback: OnSelected): void;

  protected abstract _calculate(invoice: Invoice, callback: SuccessCallback): void;

  override processInvoices(invoices: readonly Invoice[], callback: SuccessCallback): void {
    const waiting = invoices.filter(this.getInvoiceFilter());
    if (waiting.length) super.processInvoices(waiting, callback);
    else callback(true);
  }

  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    runInTurn(
      [
        (done) => this._checkAmcFlow(invoice, done),
        (done) => (this.isToPrice(invoice) ? this.price(invoice, done) : done(true)),
      ],
      callback,
    );
  }

  protected _checkAmcFlow(invoice: Invoice, callback: SuccessCallback): void {
    if (invoice.AmcFlowType !== AmcFlowType.None) {
      callback(true);
      return;
    }
    const context = this._invoiceContext;
    const checker = new InvoiceAmcFlowChecker(context.requireBillingContext(), this._phaseAmcMode);
    // What is split off meanwhile is priced by the next phase.
    withCurrentAmoParts(context, [invoice], callback, (parts, end) =>
      runInTurn(
        [
          (done) => checker.checkAmcFlowType(parts, true, done),
          (done) => new InvoiceFlowChecker(context).processInvoices(parts, done),
        ],
        end,
      ),
    );
  }

  /**
   * The engine also prices an invoice of the STS whose acts all have formulas of its own, before they do. That is
   * how increases that the card's formula doesn't cover get their part.
   */
  private isToPrice(invoice: Invoice): boolean {
    if (invoice.AmcFlowType === AmcFlowType.NoAmcFlow) return false;
    if (this._isPricingBySts() || !invoice.isAmcPricingBySts()) return true;
    return all(invoice.InvoiceItems, ({ amcFormula }) => amcFormula != null && !amcFormula.amcFormulaSts);
  }

  private price(invoice: Invoice, callback: SuccessCallback): void {
    const tables = this._invoiceContext.requireBillingContext();
    applyImposedFormula(invoice, tables);
    runInTurn(
      [
        (done) => tables.initPmssAmount(invoice, done),
        this._checkAmcFormulaOnInvoiceItems(invoice),
        (done) => this._calculate(invoice, done),
      ],
      (success) => {
        // Also after a failure: the total of an answer that was refused in part isn't that of the lines.
        invoice.updateTotals();
        callback(success);
      },
    );
  }

  protected _checkAmcFormulaOnInvoiceItems(invoice: Invoice): Task {
    return (done, resume) => {
      if (!lacksFormula(invoice)) return done(true);
      this._selectAmcFormulaAndApplyIt(
        invoice,
        resume((isSelected, formula) => {
          if (formula) this._applyAmcFormulaOnNextInvoices(invoice, formula);
          done(isSelected);
        }),
      );
    };
  }

  /** The user chooses once for all the following invoices that would put the same question. */
  protected _applyAmcFormulaOnNextInvoices(current: Invoice, formula: AmcFormula): void {
    const isSimilar = (invoice: Invoice) =>
      invoice.isAmcPricingBySts() === this._isPricingBySts() &&
      invoice.AmcPayingThird === current.AmcPayingThird &&
      invoice.AmcSupport === current.AmcSupport &&
      lacksFormula(invoice);
    for (const invoice of this._getRemainingInvoices().slice(1).filter(isSimilar)) {
      applyMissingFormula(invoice, formula);
    }
  }
}

const lacksFormula = (invoice: Invoice): boolean =>
  !invoice.isAmoParticipationFull() && !invoice.isAnyAmcFormulaOnInvoiceItems();
