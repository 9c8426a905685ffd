/*
 * Shows a box that ends with the passage it is about and offers two buttons, each of which closes
 * it and runs one of the two callbacks. Nothing is returned, so the caller must continue inside
 * those callbacks.
 */
import { getHourText } from "../../../foundation/dates/DateHelper.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { closeThen } from "../../../foundation/messages/clickHandlers.js";
import { iconHtml } from "../../../foundation/messages/iconHtml.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { getPrescriptionSummaryMessage } from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";

interface Question {
  title: string;
  /**
   * The passage follows it directly, so it must end with its own space or line break.
   */
  message: string;
  /** With the time, it tells the user which passage is meant. */
  invoice: Invoice;
  time: Date;
  goOnText: string;
  goOnIcon: string;
}

/** A box about a passage, with one way on and "Annuler la facturation". */
export function askToGoOn(question: Question, onGoOn: () => void, onCancel: () => void): void {
  const { title, message, invoice, time, goOnText, goOnIcon } = question;
  // The summary's last character is cut off so that the hour can join the sentence: "….” becomes
  // "… à <b>08h00</b>.".
  const passage = `${getPrescriptionSummaryMessage(invoice).slice(0, -1)} à <b>${getHourText(time)}</b>.`;
  showAndCallback(message + passage, title, [
    new ButtonInfo(goOnText, closeThen(onGoOn), { imageHtml: iconHtml(goOnIcon) }),
    new ButtonInfo("Annuler la facturation", closeThen(onCancel), { isImportant: false, imageHtml: iconHtml("close") }),
  ]);
}
