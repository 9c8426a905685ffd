/*
 * Three steps in the validation of a professional's form that concern sending invoices
 * electronically. Each receives the edition view model and answers through its `report` callback,
 * not by a return value. The two offers hand a condition and their texts to `offerFeature`, while
 * the mailbox check compares the record with its values at the opening. The confirmation of a
 * mailbox change takes its wording and its callback as parameters, so it depends on neither the
 * form nor the validation.
 */
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import {
  questionBox,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import type { HpEditionViewModel } from "../HpEditionViewModel.js";
import { isMailboxChanged, isPersonChanged } from "../OpeningValues.js";
import { offerFeature } from "./offerFeature.js";

/** Lots are sent by the holder, and signed with their card. */
const canTransmit = (hp: Hp) => hp.isTitular() && Boolean(hp.SmartcardRead);

/**
 * A stored record with no region is asked again only once the person has changed. For a holder
 * whose card was read and whose `CodeRegion` is empty, a new record gives true, and a stored one
 * with the same person gives false.
 */
export function offerScor({ model, opening }: HpEditionViewModel, report: ValidateCallback): void {
  offerFeature(canTransmit(model) && !model.CodeRegion && (model.isNew() || isPersonChanged(model, opening)), report, {
    title: "SCOR non activée",
    purpose:
      "SCOR permet de télétransmettre les prescriptions numérisées à la sécurité sociale en même temps que les factures SESAM-Vitale.",
    need: "préciser votre région SCOR",
    question: "Désirez-vous activer SCOR ?",
    toDo: ["CodeRegion", "Veuillez préciser votre région SCOR.", "Activation de SCOR"],
  });
}

/** No invoice leaves without a mailbox, so every validation asks. */
export function offerMailbox({ model }: HpEditionViewModel, report: ValidateCallback): void {
  // A missing list and an empty one both count as having no mailbox, since `undefined` and 0 are
  // equally falsy.
  offerFeature(canTransmit(model) && !model.BalSvHps?.length, report, {
    title: "Télétransmission non activée",
    purpose:
      "La boite à lettre SESAM-Vitale permet de télétransmettre les factures SESAM-Vitale et recevoir les informations de paiement et rejet.",
    need: "sélectionner cette boîte à lettre",
    question: "Désirez-vous activer la télétransmission des factures ?",
    toDo: ["BalSvHps", "Veuillez sélectionner la boîte à lettre SESAM-Vitale.", "Activation de la télétransmission"],
  });
}

/**
 * Anyone who isn't a holder passes, because both conditions require one.
 */
export function checkMailboxChange({ model, opening }: HpEditionViewModel, report: ValidateCallback): void {
  // A missing list makes this `undefined > 1`, which is false, so only two mailboxes or more
  // throw. Nothing is reported in that case.
  if (model.isTitular() && model.BalSvHps?.length > 1) {
    throw new InvalidOperationException("Le nombre de BAL associé ne peut pas être supérieur à 1.");
  }
  if (model.isTitular() && isMailboxChanged(model, opening.mailboxId)) {
    // A refusal blocks the validation without a message, as the user has just given the answer
    // themselves.
    confirmMailboxChange("la boîte aux lettres SESAM-Vitale (BAL SV)", "votre BAL actuelle", (isAccepted) =>
      report(isAccepted ? success() : silentFailure()),
    );
  } else report(success());
}

/** Answers that still arrive in the former mailbox are lost (approval test 14.13). The two texts name that mailbox. */
export function confirmMailboxChange(
  changed: string,
  toConsult: string,
  callback: (isAccepted: boolean) => void,
): void {
  // Both answers reach the callback, so a caller waiting to report is released by a refusal too.
  showAndCallback(
    questionBox({
      title: "IMPORTANT !",
      // The last two line breaks make room for the radio buttons.
      message:
        `En changeant ${changed}, vous risquez de <strong>perdre des messages</strong>.\n\n` +
        `Avant d'utiliser une autre BAL, vous devez <strong>consulter ${toConsult}</strong> pour recevoir <strong>tous les messages en attente</strong>.\n` +
        "Vous devez également vous assurer que vous <strong>n'en atttendez pas d'autres</strong> et notamment <strong>des ARL de télétransmissions récentes</strong>.\n\n" +
        "Etes-vous sûr(e) de vouloir changer de BAL ?\n\n",
      buttons: MessageBoxButtons.YesNoSecured,
      defaultButton: MessageBoxDefaultButton.Button2,
      answers: { [DialogResult.Yes]: () => callback(true), [DialogResult.No]: () => callback(false) },
    }),
  );
}
