/*
 * Points the popup at the server's error page, with its own button texts and size. Both buttons
 * appear only once `onOk` and `onCanceled` are set.
 */
import { globals } from "../../shared.js";
import { AbsPopupPageContext } from "./AbsPopupPageContext.js";

/** A web page's error popup. */
export class ExceptionPopupContext extends AbsPopupPageContext {
  constructor() {
    super();
    this.url = "ExceptionPopup/ExceptionPopup";
    this.buttonTextOk = `Contacter ${globals.KelmConfig.shortSoftwareName}`;
    this.buttonTextCancel = "Fermer";
    this.size(600, 420);
  }
}
