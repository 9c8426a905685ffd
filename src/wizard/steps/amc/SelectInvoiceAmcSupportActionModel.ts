import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { isSource, requireChoice } from "./choices.js";
import { SelectAmcSupportActionModel } from "./SelectAmcSupportActionModel.js";

/** The correction of one invoice's complementary. The invoice keeps its own until the user goes on. */
export class SelectInvoiceAmcSupportActionModel extends SelectAmcSupportActionModel {
  constructor(
    context: InvoiceStepContext,
    public invoice: Invoice,
  ) {
    super(context, invoice);
    this.amcSupportAction = context.amcSupportAction;
  }

  getPrescription(): null {
    return null;
  }

  uiIsAmcVisible(): boolean {
    return true;
  }

  isReadonly(): boolean {
    return false;
  }

  /** A phone can end the step without validating it, so a choice that is no source changes nothing here either. */
  transfertAfterValidation(): void {
    if (isSource(this.amcSupportAction)) this.invoice.AmcSupport = this.amcSupport;
  }

  /** A correction replaces the complementary; doing without is another action of the invoices screen. */
  protected override _refuseChoice(): InputsValidationResult | null {
    return isSource(this.amcSupportAction)
      ? super._refuseChoice()
      : requireChoice("Sélectionnez la provenance des données de la complémentaire.");
  }
}
