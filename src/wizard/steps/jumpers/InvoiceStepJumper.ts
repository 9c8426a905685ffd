import type { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { type Resume, unguarded } from "../../../foundation/exceptions/guarded.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { showError } from "../../../foundation/exceptions/showError.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { buildParamJSon } from "../../../foundation/objects/Json.js";
import type { PageControllerModel } from "../../../services/pageControllers/PageControllerModel.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { engine, globals } from "../../../shared.js";
import { InvoiceStepJumperNG } from "./InvoiceStepJumperNG.js";

/** A step of the wizard: it builds its model, has it edited or fills it silently, validates it and hands over. */
export abstract class InvoiceStepJumper<Model extends object = object> extends InvoiceStepJumperNG {
  _buttonPreviousCaption = "< Précédent";

  abstract getStep(): InvoiceStep;

  /** Whether the step has a screen. The answer must not change while the step is on the stack. */
  abstract isUiJumper(): boolean;

  /** False for the steps of invoicing. */
  abstract isPrescriptionJumper(): boolean;

  /** Called once, before anything else is asked of the step. */
  abstract _getModel(): Model;

  /** Fills the model of a step that runs without a screen. */
  initContextNoUi(_model: Model, _callback: (model: Model) => void): void {
    throw new NotImplementedException();
  }

  start(): void {
    const model = this._getModel();
    if (this.isUiJumper()) {
      this._showUi(() => this._showNextJumper(), model);
      return;
    }
    this.initContextNoUi(model, (filled) =>
      this.validateUiInput(filled, (isValid) => (isValid ? this._showNextJumper() : this.giveUp())),
    );
  }

  /** Without a screen nobody could correct the inputs. */
  private giveUp(): void {
    this._navigationManager.onRouteFailed();
    this._navigationManager.cancel();
  }

  _showNextJumper(): void {
    try {
      engine.KelmToolsInvoiceStepHelper.showNextJumper(this._invoiceStepContext, this._navigationManager, this);
    } catch (error) {
      this._navigationManager.onRouteFailed();
      showError(error);
    }
  }

  /** A failure is shown before the callback. A question isn't reported: its answer brings the outcome. */
  validateUiInput(model: Model, callback: (success: boolean) => void): void {
    const validated: Pick<PageControllerModel, "validateInputs"> = model;
    const validate = (done: (success: boolean) => void, resume: Resume) => {
      if (validated.validateInputs)
        validated.validateInputs(resume((result) => this._treatInputsValidationResult(result, done)));
      else done(false);
    };
    if (this.isEndedByHost()) this._navigationManager.whileEditing(callback, [false], validate);
    else validate(callback, unguarded);
  }

  /** The host then ends whichever step is on show once the validation says true, so it must still be this one. */
  protected isEndedByHost(): boolean {
    return !this.isPrescriptionJumper();
  }

  _treatInputsValidationResult(result: InputsValidationResult | null, callback: (success: boolean) => void): void {
    if (!result) {
      throw new InvalidOperationException(
        "model.ValidateInputs() retourne null au lieu d'une instance de ModelInputsValidationResult.",
      );
    }
    if (result.success) callback(true);
    else result.showInvalidMsgBox(callback);
  }

  /** An override wraps the callback with what the step does when it is left forward. */
  _showUi(nextButtonCallback: () => void, model: Model): void {
    const wizard = this._navigationManager;
    const goOn = () => {
      if (wizard.acceptsMoves()) nextButtonCallback();
    };
    wizard._showUi(this, goOn, model);
  }

  // The step as a page of its own. A phone shows its own views instead.

  showAsPage(nextButtonCallback: () => void, model: Model): void {
    const context = engine.KelmToolsInvoiceStepHelper.createPopupContext(this);
    for (const button of this.buildButtons(nextButtonCallback)) context.addElement(button);
    context.model = model;
    context.jumper = this;
    globals.ThePopupManager.openPopup(context);
  }

  _getButtonNextCaption(): string {
    return "Suivant >";
  }

  _getNextRightHandedValidationButtons(): ButtonInfo[] {
    return [];
  }

  _onPreviousClick(): void {
    this._navigationManager.popJumper();
  }

  /** Whether the tabbed editor goes back without a validation. */
  goesBackAtOnce(): boolean {
    return false;
  }

  private buildButtons(nextButtonCallback: () => void): ButtonInfo[] {
    const previous = new ButtonInfo(this._buttonPreviousCaption, () => this._onPreviousClick());
    const debug = new ButtonInfo("Debug", () => globals.tracer.log(buildParamJSon(this._invoiceStepContext, false)));
    return [
      ...(this._navigationManager.isPreviousButtonVisible() ? [previous] : []),
      ...(globals.KelmConfig.isDebug ? [debug] : []),
      new ButtonInfo(this._getButtonNextCaption(), () => nextButtonCallback(), { validate: true }),
      ...this._getNextRightHandedValidationButtons(),
      new ButtonInfo("Annuler", () => this.askCancelConfirmation(), { isImportant: false }),
    ];
  }
}
