import { EditHpBasePageController } from "./EditHpBasePageController.js";

/** The page of a professional's secure messaging, which is as wide as its content. */
export class EditHpMssPageController extends EditHpBasePageController {
  override init(): void {
    const popup = this._getPopupManager().contexts.at(-1);
    if (popup) popup.width = null;
    super.init();
  }
}
