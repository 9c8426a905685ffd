import { PageControllerMode } from "../../codes/dialogs/PageControllerMode.js";
import { ObservableObject } from "../../platform/ObservableObject.js";
import type { InputsValidationResult } from "../popups/InputsValidationResult.js";

/** Base of the models that the wizard's steps and the pages edit. */
export class PageControllerModel extends ObservableObject {
  mode = PageControllerMode.Unknown;

  /** Calls back once. A failure that asks a question calls back again, with what the user decided. */
  validateInputs?(callback: (result: InputsValidationResult) => void): void;

  isEditing(): boolean {
    return this.mode === PageControllerMode.Editing;
  }
}
