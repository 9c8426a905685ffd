/*
 * Runs one screen for two uses, told apart by whether the constructor was given an invoice.
 * Without one, the model works on the context's current treatment and the run goes on through its
 * usual next callback. With one, going on writes the accepted support on the invoice and then
 * reports to editingFinished. Where that callback is given, a confirmed cancellation is reported
 * to it as well.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { PrescriptionHadInvoiceStepJumper } from "../jumpers/PrescriptionHadInvoiceStepJumper.js";
import type { SelectAmcSupportActionModel } from "./SelectAmcSupportActionModel.js";
import { SelectInvoiceAmcSupportActionModel } from "./SelectInvoiceAmcSupportActionModel.js";
import { SelectPrescriptionAmcSupportActionModel } from "./SelectPrescriptionAmcSupportActionModel.js";

/**
 * On success the support is the one that the invoice held when the screen was shown; after giving
 * up it is null.
 */
type EditingFinished = (success: boolean, oldAmcSupport: AmcSupportBase | null) => void;

/** The step in which the complementary is chosen: that of the run's prescription, or as a run of its own an invoice's. */
export class InvoiceStepSelectAmcDatas extends PrescriptionHadInvoiceStepJumper<SelectAmcSupportActionModel> {
  constructor(
    readonly invoice: Invoice | null = null,
    readonly editingFinished: EditingFinished | null = null,
  ) {
    super();
  }

  getStep(): InvoiceStep {
    return InvoiceStep.SelectAmcSupportAction;
  }

  _getModel(): SelectAmcSupportActionModel {
    const context = this._invoiceStepContext;
    return this.invoice
      ? new SelectInvoiceAmcSupportActionModel(context, this.invoice)
      : new SelectPrescriptionAmcSupportActionModel(context, context.currentTreatment);
  }

  override _showUi(next: () => void, model: SelectAmcSupportActionModel): void {
    const { invoice } = this;
    // Noted now: the screen puts a typed attestation on the invoice, and the caller compares the new with the old.
    const previous = invoice?.AmcSupport ?? null;
    // In a correction the given next isn't called: finishCorrection takes its place.
    super._showUi(invoice ? () => this.finishCorrection(model, previous) : next, model);
  }

  override _getCancelConfirmationMessageBoxInfo(onConfirmCancel: () => void): MessageBoxInfo {
    const { editingFinished } = this;
    if (!editingFinished) return super._getCancelConfirmationMessageBoxInfo(onConfirmCancel);
    // Confirming calls editingFinished here in place of onConfirmCancel.
    const box = super._getCancelConfirmationMessageBoxInfo(() => editingFinished(false, null));
    box.title = "Abandonner la correction des informations de la complémentaire ?";
    box.message =
      "En abandonnant, la correction des informations de la complémentaire ne sera pas prise en compte.\n\nQue désirez-vous faire ?";
    this._updateCancelConfirmationButtonText(box, "Abandonner la correction");
    return box;
  }

  protected override isEndedByHost(): boolean {
    return this.invoice !== null;
  }

  private finishCorrection(model: SelectAmcSupportActionModel, previous: AmcSupportBase | null): void {
    // Written before the report, so that the caller already finds the new support on the invoice.
    model.transfertAfterValidation();
    this.editingFinished?.(true, previous);
  }
}
