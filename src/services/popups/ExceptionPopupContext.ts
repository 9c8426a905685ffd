/*
 * Points the popup at the server's error page, sets its texts and size, and opts out of the second
 * binding. The model class adds nothing to its base.
 */
import { ObservableObject } from "../../platform/ObservableObject.js";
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

  /**
   * The base class answers true, which would have the page bound again once a popup above it
   * closes.
   */
  override mustRebindWhenPoping(): boolean {
    return false;
  }
}

/** The error page fills it itself. */
export class ExceptionPopupContextModel extends ObservableObject {}
