import { ParameterTypeHelper } from "../../../codes/runtime/ParameterType.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { reloadPage } from "../../../platform/page.js";
import { type EditionCallback, ParameterBase } from "../ParameterBase.js";

/** Settings of the web pages, which the configuration doesn't hold: they are loaded each time they are edited. */
export abstract class OutsideKelmConfigParameter extends ParameterBase {
  /** A record that can't be loaded is no edition: the callback doesn't hear of it. */
  static override show(param: OutsideKelmConfigParameter | null, onEdited?: EditionCallback | null): void {
    if (!param) throw new ArgumentNullException("param");
    const page = ParameterTypeHelper.toText(param.getParameterType());
    const end: EditionCallback = onEdited ?? ((isSaved) => param.onEdited(isSaved));
    param.init((failure) => {
      if (failure) showAndCallback(failure);
      else ParameterBase._showParamsPopup(`Parameter/${page}`, `Parameter/Save${page}`, param, end);
    });
  }

  /** The page was built from the former values. */
  onEdited(isSaved: boolean): void {
    if (isSaved) reloadPage();
  }
}
