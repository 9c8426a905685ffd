/*
 * Asks the server whether a stored professional already has an invoicing number, and shows a
 * message if so. The number comes from the card's chosen situation or else from the record, and
 * the request also says which type of card it came from. The callback receives true at once when
 * nobody is found; otherwise it receives false after the message has been closed.
 */
import { HpSmartcardType, HpSmartcardTypeHelper } from "../../codes/people/professionals/HpSmartcardType.js";
import { Exception } from "../../foundation/exceptions/Exception.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { Hp } from "../../records/people/professionals/Hp.js";
import type { HpSmartcard } from "../../records/people/professionals/HpSmartcard.js";
import { globals } from "../../shared.js";

/** Tells whether no stored professional holds the invoicing number. A refusal has been shown by then. */
export function checkExistenceInDatabase(hp: Hp, callback: (isFree: boolean) => void): void {
  const card = hp.HpSmartcard;
  // Just after a read, the card holds the number that the record doesn't have yet.
  const situation = card?.HpSmartcardContext;
  const number = situation ? situation.getInvoicingNumber() : hp.InvoicingNumber;
  // Thrown before any request, so the callback is not called: the caller must make sure that a
  // number is there.
  if (Strings.isNullOrWhiteSpace(number)) throw new Exception("Le numéro de facturation n'est pas renseigné");
  // A card type can be 0, which ?? keeps and || would turn into None. Without a situation the
  // number isn't the card's, so no type is sent.
  const cardType = (situation ? card?.SmartcardType : null) ?? HpSmartcardType.None;
  const params = {
    _invoicingNumber: number,
    _withSmartcard: cardType !== HpSmartcardType.None,
    _hpSmartcardType: cardType,
  };

  const refuse = () => callback(false);
  globals.KelmTools.Ajax.getItemResult({ url: "Hp/GetExistingHp", params, dataClass: Hp }, (result) => {
    // A failed request leaves the question open, so the number counts as taken.
    if (!result.isSuccess()) return result.showError(refuse);
    if (!result.Data) return callback(true);
    const title = "Professionnel déjà en base de données";
    showAndCallback(describeTakenNumber(number, card), title, MessageBoxButtons.Ok, MessageBoxIcon.None, refuse);
  });
}

/**
 * The advice depends on the origin of the number: one that was typed can be replaced by another,
 * one read from a card calls for another card or situation.
 */
function describeTakenNumber(number: string, card: HpSmartcard | null): string {
  // The message is markup, so the number must be escaped.
  const fact = `Il existe déjà un professionnel de santé en base de données ayant le numéro de facturation <strong>${escapeText(number)}</strong>`;
  if (!card) return `${fact}.\n\nVeuillez saisir un autre numéro de facturation.`;
  return (
    `${fact} pour lequel la <strong>${HpSmartcardTypeHelper.toText(card.SmartcardType)}</strong> a été lue.\n\n` +
    "Veuillez annuler la saisie et recommencer avec une autre Carte PS ou en sélectionnant une autre situation sur la Carte PS."
  );
}
