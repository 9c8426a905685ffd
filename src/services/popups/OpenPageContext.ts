import { type ClickHandler, closeThen } from "../../foundation/messages/clickHandlers.js";
import { AbsPopupPageContext } from "./AbsPopupPageContext.js";

/** A page with one button, which closes it. */
export class OpenPageContext extends AbsPopupPageContext {
  constructor(buttonText = "Fermer", onClick: ClickHandler = closeThen(() => {})) {
    super();
    this.buttonTextCancel = buttonText;
    this.onCanceled = onClick;
  }
}
