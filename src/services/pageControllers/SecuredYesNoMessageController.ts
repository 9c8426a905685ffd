import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { query } from "../../platform/elements.js";
import { globals } from "../../shared.js";
import { PopupPageController } from "./PopupPageController.js";

/** Reads a confirmation that a web page asks with two radio buttons, so that no stray key answers it. */
export class SecuredYesNoMessageController extends PopupPageController {
  getDialogResult(): DialogResult {
    if (query("#rdYes", this._page)?.checked) return DialogResult.Yes;
    if (query("#rdNo", this._page)?.checked) return DialogResult.No;
    throw new InvalidOperationException("Aucun bouton radio n'est coché");
  }

  override _getPopupManager(): ReturnType<PopupPageController["_getPopupManager"]> {
    return globals.TheConfirmPopupManager ?? { contexts: [] };
  }

  /** The controller is built before its popup is there; `onUiReady` makes up for it. */
  override _initValidateInputs(): void {}

  override init(): void {}

  onUiReady(): void {
    super._initValidateInputs(true);
    this.init();
  }

  override _onReload(): void {}

  override _validateInputs(): void {
    this._validateInputsCallback(true);
  }
}
