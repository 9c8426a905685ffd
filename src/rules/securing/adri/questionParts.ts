/*
 * Holds the wording and the box layout that the questions about ADRi share. The name of the
 * service is read from the configuration at each call, and adriQuestion completes the caller's
 * buttons with the one that cancels.
 */
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { buildMessageInformationCircleToolTipHtml } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";
import { giveUpButton } from "../../amo/loop/answerButtons.js";

export const theService = (): string => globals.KelmConfig.adriServiceNameWithArticle;
export const ofTheService = (): string => globals.KelmConfig.adriServiceNameWithPreposition;

export const detailsIcon = (invoice: Invoice): string =>
  buildMessageInformationCircleToolTipHtml(invoice.getMessageBoxToolTipInfosTextHtml());

/** Goes behind the article "la". */
export const prescriptionInfos = (invoice: Invoice): string => `<strong>prescription</strong> ${detailsIcon(invoice)}`;

/** Its last button is "Annuler", which is the default. */
export function adriQuestion(title: string, message: string, buttons: IDialogResultTextButton[]): MessageBoxInfo {
  const all = [...buttons, giveUpButton("Annuler", DialogResult.Cancel)];
  // The default is given as an index: two buttons passed in make three, so it is 2. A button added
  // behind "Annuler" would become the default instead.
  return new MessageBoxInfo(message, title, all, MessageBoxIcon.Information, null, all.length - 1);
}
