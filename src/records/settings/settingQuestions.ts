/*
 * Asks the user for a setting that an invoicing needs, and tells the caller whether or with what
 * it can go on. askUntilSettingDone alternates with offerEdition until the setting is made or the
 * user stops, whereas askForPriceLocation asks a single time. Both remember the text of an open
 * wait popup, and reopen it before the callback of an invoicing that continues.
 */
import { AllowancePriceLocation } from "../../codes/acts/AllowancePriceLocation.js";
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { engine, globals } from "../../shared.js";
import type { EditionCallback } from "./ParameterBase.js";

/** The questions that interrupt an invoicing for a setting that was never made. */

/** Receives whether the invoicing may go on. */
export type CheckCallback = (isDone: boolean) => void;

interface RequiredSetting {
  message: string;
  title: string;
  isDone(): boolean;
  edit(onEdited: EditionCallback): void;
}

/** An open wait popup is closed for the questions, and only comes back when the invoicing goes on. */
export function askUntilSettingDone(setting: RequiredSetting, callback: CheckCallback): void {
  if (setting.isDone()) callback(true);
  else if (!globals.TheWaitPopupManager.isOpen()) offerEdition(setting, callback);
  else {
    // Read before the popup is closed, since it is needed to open it again; an empty text becomes
    // null.
    const waitText = globals.TheWaitPopupManager.message() || null;
    // The requests of a page's form open and close the wait popup too.
    const restoreOpenings = engine.WaitPopupMessageStackManager.setOpeningsAside();
    // Takes the place of the caller's callback while the popup is away. The openings set aside are
    // restored on both outcomes, before anything else runs.
    const end: CheckCallback = (isDone) => {
      restoreOpenings();
      if (isDone) reopenWaitPopup(waitText, () => callback(true));
      else callback(false);
    };
    // The question waits until the popup has closed.
    globals.TheWaitPopupManager.closePopup(() => offerEdition(setting, end));
  }
}

function offerEdition(setting: RequiredSetting, callback: CheckCallback): void {
  const buttons = [
    { buttonText: "Accéder au réglage", dialogResult: DialogResult.Ok, isImportant: true },
    { buttonText: "Arrêter", dialogResult: DialogResult.Cancel },
  ];
  showAndCallback(setting.message, setting.title, buttons, MessageBoxIcon.Question, (answer) => {
    if (answer !== DialogResult.Ok) return callback(false);
    // A save counts as done without a second look at isDone. An edition left unsaved starts over:
    // isDone is read again, and the question returns if it still gives false.
    setting.edit((isSaved) => (isSaved ? callback(true) : askUntilSettingDone(setting, callback)));
  });
}

/** The callback receives null when the user cancels. */
export function askForPriceLocation(
  message: string,
  title: string,
  isMandatory: boolean,
  callback: (location: AllowancePriceLocation | null) => void,
): void {
  // Null when no wait popup is open; a choice then goes straight to the callback.
  const waitText = globals.TheWaitPopupManager.isOpen() ? globals.TheWaitPopupManager.message() : null;
  const choice = (text: string, location: AllowancePriceLocation) =>
    ButtonInfo.forResult(text, DialogResult.Ok, () =>
      waitText ? reopenWaitPopup(waitText, () => callback(location)) : callback(location),
    );
  // A mandatory question has two buttons. Otherwise a third one cancels, which gives null and
  // doesn't reopen the wait popup.
  const buttons = [
    choice("Tarifs de la Métropole", AllowancePriceLocation.Metropolitan),
    choice("Tarifs des DOM-TOM", AllowancePriceLocation.OverSeas),
    ...(isMandatory ? [] : [ButtonInfo.forResult("Annuler", DialogResult.Cancel, () => callback(null))]),
  ];
  // No common callback is passed, because each button carries its own action. When cancelling is
  // allowed, the default third button is "Annuler".
  showAndCallback(message, title, buttons, MessageBoxIcon.Question, null, MessageBoxDefaultButton.Button3);
}

const reopenWaitPopup = (text: string | null, onOpened: () => void) =>
  globals.TheWaitPopupManager.openPopup(new engine.WaitPopupContext(text), onOpened);
