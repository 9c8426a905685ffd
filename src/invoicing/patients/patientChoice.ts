/*
 * Asks the user which patient file should receive a Vitale card, then hands the card to
 * createPatient or updatePatient. With no matching file, the user may go through mergePatient,
 * which fetches candidates from the server. With several matches, the found files go straight to
 * the selection list that both ways share. The callback is passed along each path, and a cancel
 * answers it with false and null.
 */
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { closeThen } from "../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { ItemResult } from "../../foundation/requests/ItemResult.js";
import { Patient } from "../../records/people/patients/Patient.js";
import type { VitaleCard } from "../../records/vitale/insured/VitaleCard.js";
import { PopupSelectPageContext } from "../../services/popups/PopupSelectPageContext.js";
import { pushAndOpenWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../shared.js";
import type { PatientCallback } from "./filling.js";
import { createPatient, loadingMessage, updatePatient } from "./saving.js";

const button = (text: string, action: () => void, isImportant = true) =>
  new ButtonInfo(text, closeThen(action), { isImportant });

/** For a card that no file answers to. */
export function askMergePatient(vitale: VitaleCard, callback: PatientCallback): void {
  // Button3 depends on the order of this array: the third button is "Annuler", so adding or moving
  // a button changes which one is the default.
  showAndCallback(
    "Il n'existe pas de fiche Patient correspondant à la carte Vitale.\n\nVous pouvez :" +
      "\n- soit fusionner les données de la carte Vitale avec celle d'une fiche Patient existante que vous allez sélectionner" +
      "\n- soit créer une nouvelle fiche patient.",
    "Créer une nouvelle fiche patient ?",
    [
      button("Fusionner avec une fiche patient", () => mergePatient(vitale, callback)),
      button("Créer une nouvelle fiche patient", () => createPatient(vitale, false, callback)),
      button("Annuler", () => callback(false, null), false),
    ],
    MessageBoxIcon.Question,
    null,
    MessageBoxDefaultButton.Button3,
  );
}

/** For a card that several files answer to. */
export function askUpdatePatient(patients: readonly Patient[], vitale: VitaleCard, callback: PatientCallback): void {
  // The files already found go to the list as they are, without a second request. Two of them give
  // "Il existe 2 fiches Patient".
  showAndCallback(
    `Il existe ${patients.length} fiches Patient dans la base de données correspondant aux données Vitale.\n\nQue désirez-vous faire ?`,
    "Mettre à jour la fiche Patient ?",
    [
      button("Sélectionner la fiche Patient à mettre à jour", () => selectPatientToUpdate(vitale, patients, callback)),
      button("Créer un nouveau patient", () => createPatient(vitale, false, callback)),
      button("Annuler", () => callback(false, null)),
    ],
    MessageBoxIcon.Question,
  );
}

/** Lets the user give the card to one of the patients who have none yet. */
export function mergePatient(vitale: VitaleCard, callback: PatientCallback): void {
  const offer = (result: ItemResult<Patient[]>) => {
    // A success without Data still opens the list, with no rows. After a failure, the callback is
    // answered from the error box.
    if (result.isSuccess()) selectPatientToUpdate(vitale, result.Data ?? [], callback);
    else result.showError(() => callback(false, null));
  };
  pushAndOpenWaitPopup(null, offer, (close) =>
    globals.KelmTools.Ajax.getItemResult(
      { url: "Patient/GetPatientsWithoutVitale", dataClass: [Patient], waitPopupMessage: loadingMessage },
      close,
    ),
  );
}

/** A wait popup would hide the list: it is closed for the choice, and comes back for the update. */
export function selectPatientToUpdate(
  vitale: VitaleCard,
  patients: readonly Patient[],
  callback: PatientCallback,
): void {
  const { TheWaitPopupManager } = globals;
  // Kept before the popup is closed, because goOn reopens this same context. Null means that no
  // wait popup was open, and the list and the update then run directly.
  const waitPopup = TheWaitPopupManager.isOpen() ? TheWaitPopupManager.getCurrentContext() : null;
  const popup = new PopupSelectPageContext();
  popup.init("Patient", patients);
  // The model is read when the update runs, not here, since it is set by the choice of a row. The
  // cast relies on the null test in onSelected.
  const update = () => updatePatient(popup.model as Patient, vitale, false, callback);
  const goOn = () => (waitPopup ? globals.TheWaitPopupManager.openPopup(waitPopup, update) : update());
  // The list stays open until a row is chosen.
  popup.onSelected = (close) => close(popup.model !== null, goOn);
  // A cancel doesn't go through goOn, so a wait popup that was closed for the list is not
  // reopened.
  popup.onCanceled = closeThen(() => callback(false, null));
  const open = () => globals.ThePopupManager.openPopup(popup);
  // The list opens from the callback of closePopup, so that it comes after the wait popup and not
  // beneath it.
  if (waitPopup) TheWaitPopupManager.closePopup(open);
  else open();
}
