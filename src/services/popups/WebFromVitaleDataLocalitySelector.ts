/*
 * Puts a choice of localities to the user and turns the answer into a promise. `ask` fills a
 * selection popup with the given localities, opens it and then shows the notice that fits the
 * context; `withoutWaitPopup` runs it and passes on the chosen row, or null after cancelling.
 */
import { eLocalitySelectionContext } from "../../codes/cards/eLocalitySelectionContext.js";
import { closeThen } from "../../foundation/messages/clickHandlers.js";
import type { Locality } from "../../records/places/Locality.js";
import type { LocalitySelector } from "../../records/vitale/patientFile/LocalitySelector.js";
import { globals } from "../../shared.js";
import { PopupSelectPageContext } from "./PopupSelectPageContext.js";
import { withoutWaitPopup } from "./withoutWaitPopup.js";

/**
 * The `Record` type makes the compiler demand a text for each context, so a new enum member can't
 * go without one.
 */
const notices: Readonly<Record<eLocalitySelectionContext, string>> = {
  [eLocalitySelectionContext.ManyLocalities]:
    "Il existe plusieurs localités correspondantes.<br /><br />Veuillez en sélectionner une ou annuler.",
  [eLocalitySelectionContext.SingleLocalityWithKilometers]:
    "Attention ! Localité avec kilomètres<br /><br />Sélectionnez-là si elle correspond au patient ou annulez.",
};

/** Asks for the locality of a card's address in a web page; a phone has a view of its own for that. */
export class WebFromVitaleDataLocalitySelector implements LocalitySelector {
  select(patientName: string, localities: Locality[], context: eLocalitySelectionContext): Promise<Locality> {
    return new Promise((resolve, reject) => {
      const ask = (onAnswered: (chosen: Locality | null) => void) => {
        const popup = new PopupSelectPageContext();
        popup.init("Locality", localities);
        popup.title = `Sélection de la localité pour ${patientName}`;
        // The list stays open until a row is chosen.
        popup.onSelected = (close) => close(popup.model !== null, () => onAnswered(popup.model as Locality));
        popup.onCanceled = closeThen(() => onAnswered(null));
        globals.ThePopupManager.openPopup(popup);
        globals.TheNotifier.info(notices[context]);
      };
      // Cancelling rejects without a reason, so a caller's `catch` receives undefined and not an
      // `Error`.
      withoutWaitPopup(ask, (chosen) => (chosen ? resolve(chosen) : reject()));
    });
  }
}
