import { eEditableListAction } from "../../codes/dialogs/eEditableListAction.js";
import { PopupPageController } from "./PopupPageController.js";

interface WithEditMode {
  editMode?: eEditableListAction | null;
}

/** Base of the controllers of pages that can also be consulted without editing. */
export class ReadOnlyablePopupPageController<
  Model extends WithEditMode = WithEditMode,
> extends PopupPageController<Model> {
  override terminateInit(isReadOnly: boolean): void {
    super.terminateInit(isReadOnly);
    if (this._model.editMode === eEditableListAction.Consult) this.setReadOnly();
  }
}
