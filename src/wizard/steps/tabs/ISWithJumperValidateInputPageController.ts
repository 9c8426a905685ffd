import type { ValidationCallback } from "../../../services/pageControllers/PopupPageController.js";
import { ISPageController } from "./ISPageController.js";

/** A page whose inputs its step validates. Opened outside a run, it has only its model's own checks. */
export class ISWithJumperValidateInputPageController<Model extends object = object> extends ISPageController<Model> {
  override _validateInputs(callback?: ValidationCallback | null): void {
    const jumper = this.getJumper();
    // A step refuses a second click while it validates the first one, whose outcome then still counts.
    if (jumper) jumper.validateUiInput(this._model, callback ?? ((isValid) => this._validateInputsCallback(isValid)));
    else super._validateInputs(callback);
  }
}
