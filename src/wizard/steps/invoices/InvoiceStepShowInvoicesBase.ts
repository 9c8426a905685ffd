import { InvoicingFlowTypeHelper } from "../../../codes/invoices/InvoicingFlowType.js";
import type { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { all } from "../../../foundation/lists/querying.js";
import { InvoicingInvoiceStepUiJumper } from "../jumpers/InvoicingInvoiceStepUiJumper.js";
import type { ShowInvoicesModel } from "./ShowInvoicesModel.js";

/** These are only stored now: paper has no securing, and a reader does it later. */
const isOnlySaved = isOneOf(SecureType.Paper, SecureType.SV_Visite, SecureType.SV_Mobile);

/** The last step of an invoicing, in which the user reviews the invoices before they are secured and saved. */
export abstract class InvoiceStepShowInvoicesBase extends InvoicingInvoiceStepUiJumper<ShowInvoicesModel> {
  private _model?: ShowInvoicesModel;

  protected get model(): ShowInvoicesModel {
    return this._model ?? this._getModel();
  }

  getStep(): InvoiceStep {
    return InvoicingFlowTypeHelper.determineShowInvoiceStep(this.model.invoices);
  }

  _getModel(): ShowInvoicesModel {
    if (!this._invoiceContext) throw new ArgumentNullException("_invoiceContext");
    this._model = this._invoiceContext.getShowInvoicesModel(false);
    return this._model;
  }

  override _getButtonNextCaption(): string {
    return all(this.model.invoices, ({ realSecureType }) => isOnlySaved(realSecureType))
      ? "Enregistrer >"
      : "Sécuriser >";
  }

  override _showUi(next: () => void, model: ShowInvoicesModel): void {
    super._showUi(() => {
      model.invoiceContext.updateContextWithShowInvoicesModel(model);
      next();
    }, model);
  }
}
