import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { InvoiceStepJumperUiManager } from "../../stack/InvoiceStepJumperUiManager.js";
import { buildCancelConfirmation, confirmingResult } from "./cancelConfirmation.js";

/** What a step knows of its run. The wizard hands it over when it pushes the step. */
export abstract class InvoiceStepJumperNG {
  declare _navigationManager: InvoiceStepJumperUiManager;
  declare _invoiceStepContext: InvoiceStepContext;
  /** Only a step that is pushed once the invoices are built has it. */
  _invoiceContext?: InvoiceContext;
  /** The step's page binds its model itself. */
  lateBinding = false;

  initInvoiceStepContext(context: InvoiceStepContext): void {
    this._invoiceStepContext = context;
  }

  initInvoiceContext(invoiceContext: InvoiceContext): void {
    this._invoiceContext = invoiceContext;
  }

  /** Who only consults has nothing to lose, and isn't asked. */
  askCancelConfirmation(): void {
    const wizard = this._navigationManager;
    if (!wizard.acceptsCancel()) return;
    if (this._invoiceStepContext.invoiceStepMode === InvoiceStepMode.ConsultingPrescription) wizard.cancel();
    else showAndCallback(this._getCancelConfirmationMessageBoxInfo(() => wizard.cancel()));
  }

  _getCancelConfirmationMessageBoxInfo(onConfirmCancel: () => void): MessageBoxInfo {
    return buildCancelConfirmation(this._invoiceStepContext, onConfirmCancel);
  }

  _updateCancelConfirmationButtonText(box: MessageBoxInfo | null | undefined, text: string): void {
    const button = box?.dialogResultTextButtons?.find(({ dialogResult }) => dialogResult === confirmingResult);
    if (button) button.buttonText = text;
  }
}
