/*
 * Sets the defaults of a popup for editing: cancelling is on offer, every model passes validation
 * until another check is assigned, and binding goes through `defaultBind`.
 */
import type { PageSection } from "../widgets/DataBinding.js";
import { AbsPopupPageContext, type ValidateInputs } from "./AbsPopupPageContext.js";

/** A page that edits its model. */
export class PopupSavePageContext extends AbsPopupPageContext {
  override isDefaultCancelVisible = true;
  override validateInputs: ValidateInputs | null = (_model, _page, _form, callback) => callback(true);

  override bind(section: PageSection, isPoping?: boolean, refresh?: boolean): void {
    this.defaultBind(section, isPoping, refresh);
  }
}
