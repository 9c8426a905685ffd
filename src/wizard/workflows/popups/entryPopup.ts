import * as Dates from "../../../foundation/dates/Dates.js";
import type { ClickHandler, ClosePopup } from "../../../foundation/messages/clickHandlers.js";
import { closeThen, untilClosed } from "../../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { PopupSavePageContext } from "../../../services/popups/PopupSavePageContext.js";
import { globals } from "../../../shared.js";

/** Asks for one date. A phone adds no Cancel button by itself, so the popup brings its own. */
export function openEntryPopup<DateName extends string>(
  url: string,
  model: Readonly<Record<DateName, Date | null>>,
  dateName: DateName,
  onOk: ClickHandler,
  onCanceled: () => void,
): void {
  const popup = new PopupSavePageContext();
  popup.init("Prescription");
  popup.url = url;
  popup.model = model;
  popup.onOk = untilClosed((close) => {
    if (Dates.isNullOrEmpty(model[dateName])) showDateRequired(() => afterFailedEntry(close, onCanceled));
    else onOk(close);
  });
  popup.onCanceled = closeThen(onCanceled);
  globals.ThePopupManager.openPopup(popup);
}

/** Only a web page's user can empty the field. */
const showDateRequired = (onClosed: () => void) =>
  showAndCallback(
    "La date doit être renseignée.",
    "Date requise",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Error,
    onClosed,
  );

/** A page stays open for another try. A phone's alert is gone once it is answered, so its entry is given up. */
export function afterFailedEntry(close: ClosePopup, onGivenUp?: () => void): void {
  if (globals.KelmConfig.isInHtml) close(false);
  else close(true, onGivenUp);
}
