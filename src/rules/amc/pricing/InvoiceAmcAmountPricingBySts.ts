import { type StsCallManagerMode, StsCallManagerModeHelper } from "../../../codes/amcPhase/StsCallManagerMode.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { type Blocking, findBlocking } from "../sts/findBlocking.js";
import { StsCallManager } from "../sts/StsCallManager.js";
import { StsDiagnosisManager } from "../sts/StsDiagnosisManager.js";
import type { OnSelected } from "./AmcFormulaSelectorAbs.js";
import { InvoiceAmcAmountPricing } from "./InvoiceAmcAmountPricing.js";

/** Has the pricing services (STS) compute the complementary part. */
export class InvoiceAmcAmountPricingBySts extends InvoiceAmcAmountPricing {
  getInvoiceFilter(): (invoice: Invoice) => boolean {
    return (invoice) => invoice.isAmcPricingBySts() && !invoice.isStsPricingExecuted();
  }

  protected _getProcessMessage(): string {
    return "Calcul de la part complémentaire par les STS...";
  }

  protected _isPricingBySts(): boolean {
    return true;
  }

  /** The STS often need no formula, so they are tried first; one is only chosen where a diagnosis asks for it. */
  protected _selectAmcFormulaAndApplyIt(invoice: Invoice, callback: OnSelected): void {
    const report = (success: boolean) => callback(success, null);
    this.callSts(invoice, report, () => this.manageDiagnoses(invoice, report));
  }

  protected _calculate(invoice: Invoice, callback: SuccessCallback): void {
    if (invoice.isStsPricingExecuted()) {
      callback(true);
      return;
    }
    const fail = () => callback(false);
    this.callSts(invoice, this._resume(fail), () => {
      invoice.updateTotals();
      const blocking = findBlocking(invoice);
      if (blocking) return showBlocking(blocking, () => callback(false));
      // An answer that changes a formula or an amount clears the marker, and the STS are then called again.
      this.manageDiagnoses(invoice, (success) => (success ? this._calculate(invoice, callback) : fail()));
    });
  }

  /** An answer with a blocking diagnosis is an answer too. A failure has been shown when it is reported. */
  private callSts(invoice: Invoice, onFailed: SuccessCallback, onAnswered: () => void): void {
    new StsCallManager(this.getCallMode()).callStsPricing(
      invoice,
      this._resume((_success, result) => {
        if (!result) onFailed(false);
        else if (result.isSuccess()) onAnswered();
        else result.displayError(() => onFailed(false));
      }),
    );
  }

  private manageDiagnoses(invoice: Invoice, callback: SuccessCallback): void {
    const manager = new StsDiagnosisManager(this._invoiceContext, this.getCallMode());
    manager.manageInvoiceAndInvoiceItemsDiagnosis(invoice, this._resume(callback));
  }

  private getCallMode(): StsCallManagerMode {
    return StsCallManagerModeHelper.toStsCallManagerMode(this._phaseAmcMode);
  }
}

function showBlocking({ subject, diagnosis }: Blocking, then: () => void): void {
  showAndCallback(
    `${subject}\n\n${diagnosis.getBlockingLevelStsDiagMessageInfosTextAndSolution()}\n\nVeuillez corriger.`,
    "Problème lors du calcul de la part complémentaire par les STS",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Error,
    then,
  );
}
