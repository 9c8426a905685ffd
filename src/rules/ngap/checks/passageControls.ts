/*
 * Checks what the passages of the invoicing hold together. More than one act accepted by isPaiCode
 * in a session stops the invoicing, while a message from NgapDerogation only leads to a question
 * that the user may override. The outcome goes to the callback: true to continue, false when the
 * user gives up.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { first } from "../../../foundation/lists/elements.js";
import { globals } from "../../../shared.js";
import type { NgapRules } from "../NgapRules.js";
import { NgapDerogation } from "../ranking/NgapDerogation.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { askToGoOn } from "./askToGoOn.js";
import { associationMessageTitle, controlUseOfIpaMessage } from "./controlTexts.js";
import { stopInvoicing } from "./stopInvoicing.js";

/** A passage may hold one package of an advanced-practice nurse (IPA). */
export function controlUseOfIpa(this: NgapRules, callback: (success: boolean) => void): void {
  const session = this.getCareSessions().find((session) => countIpaActs(session) > 1);
  // stopInvoicing throws, so the callback below runs only when no session holds two such acts.
  if (session) stopInvoicing(first(session.careSessionItems).invoice, { message: controlUseOfIpaMessage });
  callback(true);
}

const countIpaActs = ({ careSessionItems }: NgapCareSession) =>
  careSessionItems.filter(({ invoiceItem }) => AllowanceCode.isPaiCode(invoiceItem.AllowanceCode)).length;

/** Warns of an analgesia beside a dressing that isn't its own. All passages count as one, and the first is named. */
export function checkAssociation(this: NgapRules, callback: (success: boolean) => void): void {
  const sessions = this.getCareSessions();
  const acts = sessions.flatMap(({ careSessionItems }) => careSessionItems);
  const message = new NgapDerogation().needInformForBadUseOfActe(acts);
  if (!message) {
    callback(true);
    return;
  }
  // For an analgesia at 08:05 and a dressing at 18:00, the box gives 08h05.
  const passage = { invoice: first(acts).invoice, time: first(sessions).careSessionDateTime };
  // Going on first opens the wait popup and reports true from its callback; giving up reports
  // false and opens none.
  askToGoOn(
    { title: associationMessageTitle, message, ...passage, goOnText: "Poursuivre", goOnIcon: "check" },
    () => globals.TheWaitPopupManager.openPopup("Chargement...", () => callback(true)),
    () => callback(false),
  );
}
