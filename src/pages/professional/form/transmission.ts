/*
 * Handles the mailbox and the substitutes' invoicing choice of a professional's form. The
 * functions take the page controller as `this`, read the record through `this.hp` and change it
 * through `this._model.setModel`. A mailbox picked in the popup goes straight onto the record;
 * checkBalChange compares the record with `originBalSvId` and has a difference confirmed. The
 * substitute warning also comes after the fact: the secured mode is already on the record when the
 * box is shown, and a No replaces it.
 */
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { eSubstituteInvoiceMode } from "../../../codes/people/substitutes/eSubstituteInvoiceMode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import type { BalSv } from "../../../records/people/accounts/BalSv.js";
import { BalSvHp } from "../../../records/people/accounts/BalSvHp.js";
import { PopupSelectPageContext } from "../../../services/popups/PopupSelectPageContext.js";
import { globals } from "../../../shared.js";
import { confirmMailboxChange } from "../checks/teletransmissionChecks.js";
import type { EditHpPageController } from "../EditHpPageController.js";
import { isMailboxChanged } from "../OpeningValues.js";

/** A record has one mailbox, which the chosen one replaces. */
export function onSelectBalFse(this: EditHpPageController): void {
  const popup = new PopupSelectPageContext();
  popup.init("BalSv");
  // Without a choice the user gets a message and `close` is told false; with one the record is
  // changed first and `close` is told true.
  popup.onSelected = (close) => {
    const mailbox = popup.model as BalSv | null;
    if (mailbox) {
      const link = Object.assign(new BalSvHp(), { HpId: this.hp.Id, BalSvId: mailbox.Id, BalSv: mailbox });
      // Sets a whole new list instead of pushing to the old one: picking a second mailbox leaves
      // one link, within the limit that checkBalChange enforces.
      this._model.setModel("BalSvHps", [link]);
    } else showAndCallback("Vous devez sélectionner une BAL FSE.", "Sélection d'une BAL FSE");
    close(mailbox != null);
  };
  globals.ThePopupManager.openPopup(popup);
}

/**
 * The answer comes through the callback. An unchanged mailbox calls it at once with true; a
 * changed one hands it to the confirmation. Too many links throw, and then the callback isn't
 * called.
 */
export function checkBalChange(this: EditHpPageController, callback: (isAccepted: boolean) => void): void {
  if (this.originBalSvId !== null && this.hp.BalSvHps.length > 1) {
    throw new InvalidOperationException("Le nombre de bal associé ne peut pas être supérieur à 1.");
  }
  if (isMailboxChanged(this.hp, this.originBalSvId)) confirmMailboxChange("le BAL", "votre BAL", callback);
  else callback(true);
}

/**
 * The entries carry strong tags, so a text added here has to be written as markup. The last one is
 * the question that the Yes and No buttons answer.
 */
const securedSubstituteWarning = [
  "En principe, il est interdit que d'établir des <strong>FSE sécurisées</strong> pour les actes exécutés par un <strong>professionnel de santé remplaçant</strong>.",
  "",
  "En effet, le professionnel de santé remplaçant n'ayant pas son propre numéro de facturation, mais uniquement un n° ADELI, les caisses ne peuvent l'identifier dans les FSE comme ayant exécuté l'acte.",
  "",
  "Pour pouvoir identifier le remplaçant, des <strong>FSE SV Dégradées</strong> peuvent être établies pour lesquelles des <strong>feuilles de soins papier sont imprimées</strong>.",
  "Sur ces feuilles de soins papier, le nom du <strong>professionnel de santé remplaçant</strong> doit apparaitre.",
  "Enfin, pour attester qu'il a <strong>exécuté les actes, le professionnel de santé remplaçant doit signer les feuilles de soins papier (et non le professionnel de santé remplacé)</strong> !",
  "",
  "Souhaitez-vous malgré tout établir des FSE sécurisées pour les actes exécutés par ce professionnel de santé remplaçant (<strong>déconseillé</strong>) ?",
].join("\n");

/** The employees of a health centre are no substitutes, so a centre isn't warned. */
export function uiShowSubstituteInvoiceWarningMessage(this: EditHpPageController): void {
  const { hp } = this;
  if (hp.SubstituteInvoiceMode !== eSubstituteInvoiceMode.Secured) return;
  if (!hp.hasInvoicingNumber() || CategoryCodeHelper.isHealthCenter(hp)) return;
  const title = "Facturation des remplaçants";
  showAndCallback(securedSubstituteWarning, title, MessageBoxButtons.YesNo, MessageBoxIcon.Question, (answer) => {
    // Yes, or any result other than No, leaves the secured mode as it is.
    if (answer === DialogResult.No) this._model.setModel("SubstituteInvoiceMode", eSubstituteInvoiceMode.Degraded);
  });
}
