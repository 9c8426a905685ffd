/*
 * Opens the agenda's planning page as a popup whose button saves through the manager. The manager
 * is both the page's model and the one that stores the dates.
 */
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { untilClosed } from "../../../foundation/messages/clickHandlers.js";
import { endClick } from "../../../platform/endClick.js";
import { PopupSavePageContext } from "../../../services/popups/PopupSavePageContext.js";
import { globals } from "../../../shared.js";
import type { InPrescriptionRdvPlanificationManager } from "../popups/InPrescriptionRdvPlanificationManager.js";

export function openPlanificationWindow(manager: InPrescriptionRdvPlanificationManager): void {
  // A second window beneath the first could store the former dates last.
  endClick();
  // A failed save leaves the window open for another try. The manager's follow-up is handed to
  // close, so it runs only after a success.
  const save = untilClosed((close) =>
    manager.savePlanification((success) => close(success, () => manager.planificationSaved())),
  );
  const popup = new PopupSavePageContext();
  popup.url = "Agenda/PrescriptionPlanification";
  popup.model = manager;
  popup.addElement(new ButtonInfo("Valider", save, { validate: true, imageHtml: ButtonInfo.getOkIconHtml() }));
  globals.ThePopupManager.openPopup(popup);
}
