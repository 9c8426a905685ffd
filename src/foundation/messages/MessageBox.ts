/*
 * Shows messages in two ways. `showAndCallback` turns its arguments into a `MessageBoxInfo`,
 * builds a popup context from it and opens that, delivering the answer later through a callback.
 * `show` blocks on the page's own dialogs and returns the answer directly. Both first move an open
 * wait popup out of the way, so what they need from it must be read before it closes. The
 * remaining functions only build HTML for messages.
 */
import { pageHandlers } from "../../platform/page.js";
import { engine, globals } from "../../shared.js";
import { getName } from "../enums/Enum.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import { NotImplementedException } from "../exceptions/NotImplementedException.js";
import { toHtmlBr } from "../texts/lines.js";
import { DialogResult } from "./DialogResult.js";
import { MessageBoxButtons } from "./MessageBoxButtons.js";
import { MessageBoxIcon } from "./MessageBoxIcon.js";
import { type BoxOptions, MessageBoxInfo } from "./MessageBoxInfo.js";

/**
 * Shows a message box and returns at once. The answer goes to the box's callback after the box has closed;
 * an open wait popup is closed first.
 *
 *     showAndCallback("Supprimer le patient ?", "Suppression", MessageBoxButtons.YesNo, MessageBoxIcon.Question, (answer) => ...)
 */
export function showAndCallback(box: MessageBoxInfo): void;
export function showAndCallback(message: string, title: string, ...options: BoxOptions): void;
export function showAndCallback(boxOrMessage: MessageBoxInfo | string, title = "", ...options: BoxOptions): void {
  const box = typeof boxOrMessage === "string" ? new MessageBoxInfo(boxOrMessage, title, ...options) : boxOrMessage;
  const message = toHtmlBr(box.message);
  const context = new engine.PopupConfirmContext(message, box.title);
  context.helpMessage = box.helpMessage;
  context.size(null, 0);
  // Must run before the wait popup is closed below: in a web page it remembers the popup's current
  // context, which may have to be opened again after the answer.
  const callback = box.getManagedWaitPopupDialogResultCallback();
  // Own buttons win over the standard set. `getButtonInfos` throws when two described buttons
  // share a result, at which point nothing has been closed or opened yet.
  context.setButtons(box.getButtonInfos() ?? box.messageBoxButtons, callback);

  const { KelmConfig, ThePopupHelper, TheConfirmPopupManager, TheWaitPopupManager } = globals;
  // Checked before the wait popup is touched, so a failure leaves it open.
  if (!TheConfirmPopupManager) throw new InvalidOperationException("TheConfirmPopupManager a une valeur null.");
  const isError = box.messageBoxIcon === MessageBoxIcon.ErrorWithGif;
  const open = () => {
    if (KelmConfig.isInHtml && isError && ThePopupHelper) {
      // The error popup shows none of the box's buttons, so closing it counts as Ok whatever set
      // was asked for.
      ThePopupHelper.showError({ name: box.title, message }, () => callback?.(DialogResult.Ok));
    } else TheConfirmPopupManager.openPopup(context);
  };
  // The box opens from the callback of `closePopup`, not right after the call, so that the two
  // popups don't overlap.
  if (box.closeWaitPopup && TheWaitPopupManager.isOpen()) TheWaitPopupManager.closePopup(open);
  else open();
}

/** Asks through the page's own dialogs, which block it. They only offer "OK", or "OK" and "Annuler". */
export function show(message = "", title = "", buttons: MessageBoxButtons = MessageBoxButtons.Ok): DialogResult {
  const { TheWaitPopupManager } = globals;
  // Unsupported sets are refused before the wait popup closes. A number outside the enum has no
  // name, so the error shows the number itself.
  const name = getName(MessageBoxButtons, buttons);
  if (name !== "Ok" && name !== "OkCancel") {
    throw new NotImplementedException(
      `Pour l'instant, la méthode Show n'implémente pas la valeur ${name ?? buttons} pour MessageBoxButtons.`,
    );
  }
  // Keeps the context because closing would lose it; the same one is opened again once the dialog
  // has returned.
  const waitPopup = TheWaitPopupManager.isOpen() ? TheWaitPopupManager.getCurrentContext() : null;
  if (waitPopup) TheWaitPopupManager.closePopup();
  const text = title ? `${title}\n\n${message}` : message;
  // Stays Ok after an alert, which offers no choice. A confirm replaces it with Yes or No, never
  // with Ok or Cancel.
  let answer = DialogResult.Ok;
  if (name === "Ok") pageHandlers.alert(text);
  else answer = pageHandlers.confirm(text) ? DialogResult.Yes : DialogResult.No;
  if (waitPopup) TheWaitPopupManager.openPopup(waitPopup);
  return answer;
}

/** An icon for a message, with a text that explains it. */
export const buildMessageIconToolTipHtml = (iconClass: string, text: string): string =>
  `<i class="${iconClass} toolTipsInfo" style="font-size: initial; padding-left: 0px;"></i>` +
  `<span class="info-toolTipsInfo">${text}</span>`;

/**
 * `text` is inserted as HTML, so characters such as `<` must already be escaped if they are to be
 * displayed.
 */
export const buildMessageQuestionCircleToolTipHtml = (text: string): string =>
  buildMessageIconToolTipHtml("qfx-question-circle", text);

export const buildMessageInformationCircleToolTipHtml = (text: string): string =>
  buildMessageIconToolTipHtml("qfx-info-circle", text);

/** Reminds the user that the insured person signs the care sheet. */
export const getSCORGenerationReminderMessage = (): string =>
  '<p class="scorReminderParagraph"><strong>Rappel :</strong> ' +
  "Règlementairement, la signature de l'assuré est requise sauf exceptions prévue à l'article R.161-43-1 du code de la Sécurité Sociale. " +
  "<br />L'absence de signature de l'assuré doit rester exceptionnelle et ne saurait être systématique. " +
  "<br />Les caisses sont en mesure de vérifier si l'absence de signature sur la feuille de soins est justifiée.</p>";
