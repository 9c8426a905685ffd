import type { PhaseAmcAction } from "../../../codes/amcPhase/PhaseAmcAction.js";
import { PhaseAmcApplyResult } from "../../../codes/amcPhase/PhaseAmcApplyResult.js";
import type { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { EditStsModel } from "../../../wizard/screens/EditStsModel.js";
import { carryOut } from "./actions/carryOut.js";
import { offerActions, offerAmountChoices } from "./actions/offers.js";
import { runPhase } from "./runPhase.js";

const { Success, Failed } = PhaseAmcApplyResult;

/**
 * Decides how the complementary part of invoices travels, prices it, and carries out the user's corrections of it.
 * Every decision is kept on the invoices, so a later run only does what is still open.
 */
export class PhaseAmcManager {
  /** As the last run of the phase asked. */
  askConfirmationBeforeStsAmcPricing = false;

  constructor(
    readonly invoiceContext: InvoiceContext,
    readonly mode: PhaseAmcMode,
  ) {}

  /**
   * Never throws, and always answers on a later turn. With `allowApplyAmcSupportFormula`, the convention and the
   * formula that a support records are applied without a question.
   */
  applyPhaseAmc(
    invoices: readonly Invoice[],
    allowApplyAmcSupportFormula: boolean,
    askConfirmationBeforeStsAmcPricing: boolean,
    callback: (result: PhaseAmcApplyResult) => void,
  ): void {
    this.askConfirmationBeforeStsAmcPricing = askConfirmationBeforeStsAmcPricing;
    runPhase(this, invoices, allowApplyAmcSupportFormula, (success) =>
      setTimeout(() => callback(success ? Success : Failed)),
    );
  }

  validateInvoicesBeforeFormatting(invoices: readonly Invoice[], callback: SuccessCallback): void {
    this.applyPhaseAmc(invoices, false, false, (result) => callback(result === Success));
  }

  /** After a success the invoice has its convention and its flow, and its one act the chosen formula, if any. */
  selectAmcSupportFormula(invoice: Invoice, callback: SuccessCallback): void {
    this.applyPhaseAmc([invoice], false, false, (result) => callback(result === Success));
  }

  /** The model itself says which line it is about. */
  setVisiblePhaseAmcActions(model: EditStsModel, invoice: Invoice): void {
    offerActions(model, invoice);
  }

  setVisibleForceAmountPhaseAmcActions(model: EditStsModel, invoice: Invoice): void {
    offerAmountChoices(model, invoice);
  }

  /** The callback gets false where the user gave up, nothing changed or an error was shown. */
  applyPhaseAmcAction(
    action: PhaseAmcAction,
    invoice: Invoice,
    line: InvoiceItem | null,
    callback: SuccessCallback,
  ): void {
    carryOut(this, action, invoice, line ?? null, callback);
  }
}
