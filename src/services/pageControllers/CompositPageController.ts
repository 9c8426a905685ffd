import type { Change } from "../../platform/changes.js";
import { CompositController } from "./CompositController.js";
import type { ValidationCallback } from "./PopupPageController.js";

/** A page in parts, which also passes its validation, its changes and its reload on to them. */
export abstract class CompositPageController<Model extends object = object> extends CompositController<Model> {
  /** The first part that refuses has shown its own box, and ends the validation. */
  override _validateInputs(callback?: ValidationCallback | null): void {
    const report = callback ?? this.reportOfValidation();
    const validateFrom = (index: number): void => {
      const controller = this._getControllers()[index];
      if (controller) controller.runValidation((isValid) => (isValid ? validateFrom(index + 1) : report(false)));
      else report(true);
    };
    validateFrom(0);
  }

  override _onModelChanged(change: Change): void {
    for (const controller of this._getControllers()) controller._onModelChanged(change);
  }

  override _onReload(): void {
    for (const controller of this._getControllers()) controller.reload();
  }
}
