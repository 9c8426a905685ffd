import { endClick } from "../../platform/endClick.js";
import { globals } from "../../shared.js";
import { DialogResult } from "./DialogResult.js";

/** Closes the popup when the first argument is true, then calls back. */
export type ClosePopup = (success: boolean, onClosed?: () => void) => void;

/** Handles a click. The popup stays open until `close` is called with true. */
export type ClickHandler = (close: ClosePopup) => void;

export type DialogResultCallback = (result: DialogResult) => void;

/** Stands in for the popup where there is none to close. */
export const closeNothing: ClosePopup = (success, onClosed) => {
  if (success) onClosed?.();
};

/** Closes the page that a web page's popup service shows on top. */
export const closeTopPage: ClosePopup = (success, onClosed) => {
  if (success) globals.ThePopupManager.popPage(onClosed);
};

/** On a web page, « Annuler » in a list would also give up the form that opened it: what stood beneath gets no further click. */
const endingClick =
  (close?: ClosePopup | null): ClosePopup =>
  (success, ...onClosed) => {
    if (success && globals.KelmConfig.isInHtml) endClick();
    (close ?? closeNothing)(success, ...onClosed);
  };

/** A click that closes the popup, if any, and goes on once it is closed. */
export const closeThen =
  (goOn: () => void) =>
  (close?: ClosePopup | null): void =>
    endingClick(close)(true, goOn);

/**
 * A click that does nothing more once it closes the popup: an impatient user clicks on until the popup is gone.
 * Buttons that share `popup` only count until one of them closes it. Nor does Enter repeat a save that is on its way: the
 * wait popup may leave the keyboard on the button. One whose expired login is given up never ends, so the button also
 * works again once the wait popup is gone.
 */
export function untilClosed(onClick: ClickHandler, popup = { isClosed: false }) {
  let isOnItsWay = false;
  return (close?: ClosePopup | null): void => {
    if (popup.isClosed || (isOnItsWay && globals.TheWaitPopupManager.isOpen())) return;
    isOnItsWay = true;
    onClick((success, ...onClosed) => {
      isOnItsWay = false;
      // The reply to a save may come once « Annuler » has closed the popup: it would close the one beneath.
      if (popup.isClosed) return;
      popup.isClosed = success;
      endingClick(close)(success, ...onClosed);
    });
  };
}

/** A click that gives an answer once the popup is closed. */
export const answerWith = (result: DialogResult, callback: DialogResultCallback | null) =>
  closeThen(() => callback?.(result));

export const isConfirmation = (result: DialogResult): boolean =>
  result === DialogResult.Ok || result === DialogResult.Yes;
