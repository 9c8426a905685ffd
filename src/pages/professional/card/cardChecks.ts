/*
 * Decides whether a smartcard may be read into a professional's record, and tells the user why not
 * in message boxes. One check weighs the card and the chosen situation against the record's kind,
 * the other against the numbers that the record already holds. Neither writes to the record: the
 * outcome leaves through a callback, which may come late, once a box has been answered. They
 * differ on a refusal: the kind check then calls nothing back, while the record check calls back
 * with false.
 */
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { HpSmartcardType, HpSmartcardTypeHelper } from "../../../codes/people/professionals/HpSmartcardType.js";
import { PracticeMode, PracticeModeHelper } from "../../../codes/people/professionals/PracticeMode.js";
import { eExecutePracticeModeHelper } from "../../../codes/people/substitutes/eExecutePracticeMode.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import type { HpSmartcard } from "../../../records/people/professionals/HpSmartcard.js";
import type { HpSmartcardContext } from "../../../records/people/professionals/HpSmartcardContext.js";
import { questionBox } from "../../../services/popups/inputsValidation.js";
import { hasKind } from "../checks/identityChecks.js";
import { underlineDifferences } from "./underlineDifferences.js";

const { Ok, Cancel } = DialogResult;

/**
 * The order is that of the first two parameters of `showAndCallback`, into which the tuple is
 * spread.
 */
type Refusal = [message: string, title: string];

/**
 * The label goes in as markup, unescaped. That suits the fixed labels of codes; text from a card
 * or a record has to go through `escapeText` instead.
 */
const quoted = (label: string) => `« <strong>${label}</strong> »`;

const kindOf = (hp: Hp) => quoted(eExecutePracticeModeHelper.toText(hp.ExecutePracticeMode));

/** Goes on only where the record's kind may take this card, perhaps for no more than its holder's identity. */
export function checkCardAgainstKind(
  hp: Hp,
  card: HpSmartcard,
  situation: HpSmartcardContext,
  onAccepted: (onlyIdentity: boolean) => void,
): void {
  // The kind is judged first, so the titular rule is looked at only for a kind that may read a
  // card. Null from both means no objection.
  const refusal = findKindRefusal(hp) ?? findTitularRefusal(hp, card, situation);
  // `onAccepted` isn't called on this path, so a caller can't count on hearing back.
  if (refusal) showAndCallback(...refusal);
  else if (hp.isOnlyCpsNameAndNationalIdentificationConsidered()) warnOfPartialCopy(hp, () => onAccepted(true));
  else onAccepted(false);
}

/**
 * Returns null when the kind may read a card. A missing kind has its own message, since there is
 * no label to quote yet.
 */
function findKindRefusal(hp: Hp): Refusal | null {
  if (!hasKind(hp)) {
    return [
      "Le type de professionnel n'a pas été sélectionné.\n\n" +
        "Avant de lire la carte PS, vous devez d'abord sélectionner le type de professionnel.",
      "Type de professionel requis",
    ];
  }
  if (!hp.isFictional()) return null;
  return [
    `Le type de professionnel ${kindOf(hp)} n'est pas autorisé pour la lecture d'une carte PS.\n\n` +
      "Veuillez sélectionner un autre type de professionnel.",
    "Type de professionel incorrect",
  ];
}

/** A titular in private practice needs a CPS and a liberal situation; a health centre is read from an employee's card. */
function findTitularRefusal(hp: Hp, card: HpSmartcard, situation: HpSmartcardContext): Refusal | null {
  // The health centre is recognised by the card's situation, not by the record, whose number may
  // still be blank. Its employee's card then skips both rules below, whatever its type and
  // practice mode.
  if (!hp.isTitular() || CategoryCodeHelper.isHealthCenter(situation)) return null;
  const cps = quoted(HpSmartcardTypeHelper.toText(HpSmartcardType.CPS));
  const liberal = quoted(PracticeModeHelper.toText(PracticeMode.Liberal));
  const rule = `Comme le type de professionnel est ${kindOf(hp)}, vous devez lire une carte PS de type ${cps}`;
  // The card's type comes before the situation: with a wrong card, choosing another situation
  // wouldn't help. A CPF card is refused here even if its situation is liberal.
  if (card.SmartcardType !== HpSmartcardType.CPS) {
    return [
      `${rule} et non de type ${quoted(HpSmartcardTypeHelper.toText(card.SmartcardType))}` +
        ` et si besoin, sélectionner une situation ${liberal}.\n\nVeuillez insérer une carte PS de type ${cps}`,
      "Type de carte PS incorrect",
    ];
  }
  // Reached with a CPS only. A salaried situation, for instance, is refused, and the message names
  // both modes.
  if (situation.PracticeMode === PracticeMode.Liberal) return null;
  return [
    `${rule} et sélectionner une situation ${liberal} et non ${quoted(PracticeModeHelper.toText(situation.PracticeMode))}.\n\n` +
      `Si la carte PS ne contient pas de situation ${liberal}, insérez une autre carte PS.`,
    "Type de situation incorrect",
  ];
}

/**
 * Cancelling does nothing at all: `onAccepted` is not called and the record stays as it was. Only
 * "Continuer" leads on, and then to the identity alone.
 */
function warnOfPartialCopy(hp: Hp, onAccepted: () => void): void {
  showAndCallback(
    questionBox({
      title: "Avertissement !",
      message:
        `Dans le cas d'un type de professionnel ${kindOf(hp)}, seuls le nom, prénom et n° d'identification national lus sur la carte PS sont pris en compte pour compléter la fiche.\n` +
        "En effet, les autres données telles que le n° de facturation peuvent données lieu à des rejets de factures.\n\n" +
        "Le n° d'identification national permet de se connecter à la messagerie de santé sécurisée (MSS).\n\n" +
        "Que désirez-vous faire ?",
      icon: MessageBoxIcon.Information,
      buttons: [textButton("Continuer", Ok), textButton("Annuler", Cancel)],
      answers: { [Ok]: onAccepted, [Cancel]: () => {} },
    }),
  );
}

/** Whether the card is that of the professional whom the record names. A refusal calls back once its box is closed. */
export function checkCardAgainstRecord(
  hp: Hp,
  card: HpSmartcard,
  situation: HpSmartcardContext,
  callback: (isAccepted: boolean) => void,
): void {
  // The callback waits for the box to close, so whatever the caller does next can't run while the
  // user is still reading.
  const refuse = (message: string, title: string) =>
    showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.None, () => callback(false));
  const { InvoicingNumber: number, NationalIdentificationNumber: identifier } = hp;
  // A blank number on the record contradicts no card. A filled one must equal that of the
  // situation exactly: 756123452 on the record against 756123451 on the card is refused. This
  // comes before the identification, so a card that differs in both is reported for its invoicing
  // number.
  if (!Strings.isNullOrWhiteSpace(number) && number !== situation.getInvoicingNumber()) {
    refuse(describeOtherNumber(number, situation.getInvoicingNumber()), "N° de facturation différent");
  } else if (!Strings.isNullOrWhiteSpace(identifier) && identifier !== card.NationalIdentifier) {
    // The type is put in front for the message only; the comparison above is between the bare
    // numbers.
    const ofRecord = `${hp.NationalIdentificationType ?? ""} ${identifier}`;
    const difference = describeOtherIdentification(ofRecord, card);
    const remedy = `Veuillez insérer la carte PS sur laquelle est indiquée le n° <strong>${escapeText(ofRecord)}</strong> au-dessus du nom et prénom.`;
    // Only a titular gets the choice to replace the identification. For the other kinds a
    // different number means a different card, and the reading stops.
    if (hp.isTitular()) askToReplaceIdentification(difference, callback);
    else refuse(`${difference}\n\n${remedy}`, "Carte PS différente");
  } else if (hp.isSubstituteWithCPS() && situation.PracticeMode !== PracticeMode.Substitute) {
    // Tested last, so it is reported only for a card whose numbers don't contradict the record.
    refuse("La situation sélectionnée ne correspond pas à un remplaçant.", "Situation incorrecte");
  } else callback(true);
}

/**
 * `underlineDifferences` escapes its text itself. Passing it through `escapeText` as well would
 * show the entities to the user. The record's text comes first, because that is the one being
 * marked.
 */
const differsFromRecord = (ofRecord: string, ofCard: string) =>
  `ne correspond pas à celui actuellement indiqué dans la fiche (<strong>${underlineDifferences(ofRecord, ofCard)}</strong>).`;

/**
 * The card's number is shown plain, the record's with its differing characters underlined, then
 * plain again as the number to look for.
 */
const describeOtherNumber = (ofRecord: string, ofCard: string) =>
  `Le n° de facturation <strong>${escapeText(ofCard)}</strong> présent dans la carte PS ${differsFromRecord(ofRecord, ofCard)}\n\n` +
  `Veuillez insérer une carte PS contenant le n° de facturation <strong>${escapeText(ofRecord)}</strong>.`;

function describeOtherIdentification(ofRecord: string, card: HpSmartcard): string {
  // Built like `ofRecord`, type then number, because the two are compared character by character
  // and must line up.
  const ofCard = `${card.NationalIdentifierType ?? ""} ${card.NationalIdentifier}`;
  return `Le n° d'identification nationale <strong>${escapeText(ofCard)}</strong> présent dans la Carte PS ${differsFromRecord(ofRecord, ofCard)}`;
}

/** So a health centre's record can be updated from the card of another of its employees. */
function askToReplaceIdentification(difference: string, callback: (isAccepted: boolean) => void): void {
  // Both answers call back, so the caller hears exactly one of them. The default button is the
  // second, which cancels: replacing the identification takes a deliberate choice. Accepting
  // changes nothing here, it only answers true.
  showAndCallback(
    questionBox({
      title: "N° d'identification nationale différent",
      message:
        `${difference}\n\nCet identification permet d'accéder à la Messagerie de Santé Sécurisée (MSS).\n` +
        "Si vous accédez à cette messagerie depuis cette fiche, le remplacement de l'identification nécessite de créer un nouvel accès au MSS.\n\n" +
        "Que désirez-vous faire ?",
      icon: MessageBoxIcon.Question,
      buttons: [
        textButton("Remplacer le n° d'identification nationale", Ok),
        textButton("Annuler la lecture de la carte PS", Cancel),
      ],
      defaultButton: MessageBoxDefaultButton.Button2,
      answers: { [Ok]: () => callback(true), [Cancel]: () => callback(false) },
    }),
  );
}
