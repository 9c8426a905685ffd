import { AbsPopupPageContext } from "./AbsPopupPageContext.js";

/** A page that edits its model. */
export class PopupSavePageContext extends AbsPopupPageContext {
  override isDefaultCancelVisible = true;
}
