/*
 * Carries a card from its reading to the record through a chain of callbacks: a situation is
 * chosen, the card is checked against the record's kind, then compared with the record, and copied
 * once accepted. The steps share the card object, whose HpSmartcardContext hands the chosen
 * situation from one to the next, so the choice has to come first. A step that doesn't call its
 * callback ends the chain.
 */
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import type { HpSmartcard } from "../../../records/people/professionals/HpSmartcard.js";
import type { HpSmartcardContext } from "../../../records/people/professionals/HpSmartcardContext.js";
import * as HpManager from "../../../services/professionals/HpManager.js";
import type { EditHpPageController } from "../EditHpPageController.js";
import { checkCardAgainstKind, checkCardAgainstRecord } from "./cardChecks.js";
import { copyCard } from "./copyCard.js";

/** Reads a card into the record. Every refusal leaves the record as it was. */
export function readCps(this: EditHpPageController): void {
  // Taken once, so that the later callbacks work on this record even if the controller's own
  // changes while a question is open.
  const { hp } = this;
  const lockFields = (isCopied: boolean) => {
    if (!isCopied) return;
    this.fields.refreshCardFields();
    this.refreshBinding();
  };
  HpManager.readCps((_success, card, situations) => {
    // The success flag isn't used: a missing card or list is what stops the reading. An empty list
    // still goes on.
    if (!card || !situations) return;
    // situationOf(card) is called inside the callback, as it throws while the card has no chosen
    // situation.
    chooseSituation(hp, card, situations, () =>
      checkCardAgainstKind(hp, card, situationOf(card), (onlyIdentity) =>
        this.initHpFromSmartcard(hp, card, onlyIdentity, lockFields),
      ),
    );
  });
}

/** A record that has an invoicing number takes only a situation with that number. */
function chooseSituation(hp: Hp, card: HpSmartcard, situations: HpSmartcardContext[], onChosen: () => void): void {
  const select = (among: HpSmartcardContext[]) =>
    HpManager.selectContext(card, among, (success) => success && onChosen());
  // Two situations with the record's number leave a choice between those two, a single one is
  // taken at once, and none ends in the message.
  const matching = situations.filter((situation) => situation.getInvoicingNumber() === hp.InvoicingNumber);
  if (!hp.hasInvoicingNumber()) select(situations);
  else if (matching.length > 1) select(matching);
  else if (matching.length) {
    // selectContext is skipped here, so the situation is put on the card by hand for situationOf
    // to find.
    card.HpSmartcardContext = matching[0];
    onChosen();
  } else {
    showAndCallback(
      `La CPS ne contient pas de situation correspondant au numéro de facturation ${escapeText(hp.InvoicingNumber)}.\n\n` +
        `La carte lue est celle de ${escapeText(card.getFullName())}.\n\n` +
        "Vous ne pouvez pas utiliser cette carte pour mettre à jour cette fiche.",
      "Mise à jour impossible",
    );
  }
}

/** Compares the card and its chosen situation with the record, which may ask a question, then copies them. */
export function initHpFromSmartcard(
  this: EditHpPageController,
  hp: Hp,
  card: HpSmartcard,
  onlyIdentity: boolean,
  callback?: (isCopied: boolean) => void,
): void {
  const situation = situationOf(card);
  checkCardAgainstRecord(hp, card, situation, (isAccepted) => {
    if (isAccepted) copyCard(hp, card, situation, onlyIdentity);
    // Told of a refusal too, and after the copy, so that the caller refreshes fields already
    // written.
    callback?.(isAccepted);
  });
}

function situationOf(card: HpSmartcard): HpSmartcardContext {
  if (!card.HpSmartcardContext) throw new ArgumentNullException("HpSmartcardContext");
  return card.HpSmartcardContext;
}
