import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { engine, globals } from "../../shared.js";
import type { Locality } from "./Locality.js";
import type { Zone } from "./Zone.js";

interface Places {
  Zone: Zone;
  Locality: Locality;
}

const missingChoice = {
  Zone: ["Vous devez sélectionner une zone.", "Sélection d'une zone"],
  Locality: ["Vous devez sélectionner une localité.", "Sélection d'une localité"],
} as const;

/** Lets the user pick a tour or a locality. The list stays open until one is chosen or the user gives up. */
export function selectPlace<List extends keyof Places>(list: List, onChosen: (place: Places[List]) => void): void {
  const context = new engine.PopupSelectPageContext();
  context.init(list);
  context.onSelected = (close) => {
    const chosen = context.model as Places[List] | null;
    const [message, title] = missingChoice[list];
    if (chosen) onChosen(chosen);
    else showAndCallback(message, title);
    close(chosen != null);
  };
  globals.ThePopupManager.openPopup(context);
}
