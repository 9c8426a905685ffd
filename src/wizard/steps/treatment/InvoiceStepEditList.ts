/*
 * Gives the list steps their common rules for going forward and back. Going forward takes at least
 * one item and an answer about free care, then a locality if kilometres are to be invoiced. Going
 * back returns to the third-paying step, after a confirmation if items would be lost. Subclasses
 * supply the item count, the message for an empty list, the need for kilometres and the wording of
 * the loss.
 */
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvoiceStepJumperReloadType } from "../../../codes/prescriptions/InvoiceStepJumperReloadType.js";
import { InvoiceStepModeHelper } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { questionBox } from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../../validation/InputsValidator.js";
import { askForAllSmgActs } from "../../validation/prescription/checks/freeCare.js";
import { PrescriptionInvoiceStepUiJumper } from "../jumpers/PrescriptionInvoiceStepUiJumper.js";
import type { PreviousButtonContext } from "./PreviousButtonContext.js";

const { Yes, No } = DialogResult;

/** Base of the steps that list what a prescription holds. Their screens work on the run's context itself. */
export abstract class InvoiceStepEditList extends PrescriptionInvoiceStepUiJumper<InvoiceStepContext> {
  abstract _getPreviousButtonContext(): PreviousButtonContext;

  /** Whether kilometres are to be invoiced. */
  abstract _hasIK(): boolean;

  abstract _getItemsCount(): number;

  abstract _displayGridEmptyMessage(): void;

  _getModel(): InvoiceStepContext {
    return this._invoiceStepContext;
  }

  /**
   * The model is ignored, since it is the run's context, which the step already holds. An empty
   * list shows its message and fails at once.
   */
  override validateUiInput(_model: InvoiceStepContext, callback: (success: boolean) => void): void {
    if (this._getItemsCount() > 0)
      this.confirmFreeCareActs((result) => this._treatInputsValidationResult(result, callback));
    else {
      this._displayGridEmptyMessage();
      callback(false);
    }
  }

  /**
   * The locality is checked on the way out, by wrapping the function that leads to the next step,
   * so a missing one doesn't keep the list from being shown.
   */
  override _showUi(next: () => void, model: InvoiceStepContext): void {
    super._showUi(() => this.requireLocality(next), model);
  }

  override _getButtonNextCaption(): string {
    const { currentTreatment, invoiceStepMode } = this._invoiceStepContext;
    // While a prior agreement is required, the caption of the base class stays, because this step
    // is then not the one that invoices or saves.
    if (currentTreatment.isTreatmentAgreementRequired()) return super._getButtonNextCaption();
    return InvoiceStepModeHelper.isInvoicing(invoiceStepMode) ? "Facturer >" : "Enregistrer >";
  }

  override _onPreviousClick(): void {
    const loss = this._getPreviousButtonContext();
    const goBack = () =>
      this._navigationManager.popJumper(InvoiceStep.EditThirdPayingMode, InvoiceStepJumperReloadType.Reload);
    // Set before the test for items, so that the context carries the way back whether or not the
    // question is shown.
    loss.popPreviousCallback = goBack;
    if (!loss.hasItems) goBack();
    else {
      // The second button, No, is the default, so that a hasty confirmation keeps the items. No
      // does nothing and leaves the user on the list.
      showAndCallback(
        questionBox({
          title: loss.title,
          message: loss.message,
          buttons: MessageBoxButtons.YesNo,
          defaultButton: MessageBoxDefaultButton.Button2,
          answers: { [Yes]: goBack, [No]: () => {} },
        }),
      );
    }
  }

  /**
   * Uses the same condition as the Previous button. The tabbed editor then skips the validation on
   * a backward move; otherwise an empty list, which validateUiInput refuses, would hold the user
   * here.
   */
  override goesBackAtOnce(): boolean {
    return !this._getPreviousButtonContext().hasItems;
  }

  /** The question of a save, which the list asks in every mode of the wizard. */
  private confirmFreeCareActs(callback: ValidateCallback): void {
    const validator = new InputsValidator(PrescriptionValidationInputsMode.forSaving);
    // The function handed over starts the whole check again with a new validator and the same
    // callback.
    validator._initValidate(() => this.confirmFreeCareActs(callback));
    // The callback receives the immediate result here, and is also passed on to the check that may
    // ask the question.
    callback(askForAllSmgActs(validator, this._invoiceStepContext.currentTreatment, callback));
  }

  /** The patient's locality gives the kilometres. */
  private requireLocality(next: () => void): void {
    const patient = this._invoiceStepContext.currentTreatment.Patient;
    // Without kilometres the locality doesn't matter. When it is required and missing, next isn't
    // called: the user stays on the step and can try again after completing the patient's record.
    if (!this._hasIK() || !Guid.isNullOrEmpty(patient?.LocalityId)) next();
    else {
      showAndCallback(
        `Pour facturer des indemnités kilométriques, vous devez d'abord indiquer une localité dans la fiche du patient « ${escapeText(patient?.getFullName())} ».`,
        "Localité requise",
      );
    }
  }
}
