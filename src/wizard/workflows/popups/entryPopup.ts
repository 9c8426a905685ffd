import type { ClickHandler, ClosePopup } from "../../../foundation/messages/clickHandlers.js";
import { closeThen } from "../../../foundation/messages/clickHandlers.js";
import { PopupSavePageContext } from "../../../services/popups/PopupSavePageContext.js";
import { globals } from "../../../shared.js";

/** A phone adds no Cancel button by itself, so the popup brings its own. */
export function openEntryPopup(url: string, model: object, onOk: ClickHandler, onCanceled: () => void): void {
  const popup = new PopupSavePageContext();
  popup.init("Prescription");
  popup.url = url;
  popup.model = model;
  popup.onOk = onOk;
  popup.onCanceled = closeThen(onCanceled);
  globals.ThePopupManager.openPopup(popup);
}

/** A page stays open for another try. A phone's alert is gone once it is answered, so its entry is given up. */
export function afterFailedEntry(close: ClosePopup, onGivenUp?: () => void): void {
  if (globals.KelmConfig.isInHtml) close(false);
  else close(true, onGivenUp);
}
