/*
 * Gives the pages that edit an asset what they need about its rate: a default one from the
 * accounting helper, the reason why a duration is refused, and a question for a user whose own
 * rate differs. The functions keep no state.
 */
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { required } from "../../../foundation/objects/required.js";
import { round } from "../../../foundation/texts/amounts.js";
import { type Answers, questionBox } from "../../../services/popups/inputsValidation.js";
import { globals } from "../../../shared.js";

export function getDefaultRate(isStraightline: boolean, years: number, purchaseDate: Date | null): number {
  // The helper is looked up during the call, so it must be in `KelmTools` by then, not when this
  // module loads.
  const helper = required(globals.KelmTools, "ComptaHelper");
  return round(helper.getDepreciableRateForAsset(isStraightline, years, purchaseDate), 2);
}

/** Why the duration is too short for its kind of depreciation, or null. */
export function findDurationProblem(isStraightline: boolean, years: number): string | null {
  // With 2 years, a degressive asset gets the message since 2 < 3, and a straight-line one gets
  // null. The minimum itself is accepted.
  const [minimum, kind, minimumText] = isStraightline ? [1, "linéaire", "1 an"] : [3, "dégressif", "3 ans"];
  return years < minimum ? `La durée minimale pour un amortissement ${kind} est de ${minimumText}` : null;
}

/** "Yes" keeps the user's rate and "No" takes the default one. */
export function askWhichRate(ownRate: number, defaultRate: number, answers: Answers): void {
  // The rates aren't compared here: the caller must ask just when they differ. A rate of 12.5 is
  // shown as "12.50".
  const [own, computed] = [ownRate.toFixed(2), defaultRate.toFixed(2)];
  showAndCallback(
    questionBox({
      title: "Taux d'amortissement personnalisé",
      message:
        `Le taux <strong>${own} %</strong> est <strong>différent</strong> de celui calculé par ${globals.KelmConfig.softwareName}.<br /><br />` +
        `Souhaitez-vous garder ce taux ou utilser <strong>${computed} %</strong> qui a été calculé selon la date et la durée de l'immobilisation ?`,
      buttons: [
        textButton(`Garder mon taux (${own} %)`, DialogResult.Yes, "check"),
        textButton(`Utiliser le taux par défaut (${computed} %)`, DialogResult.No, "check", true),
        textButton("Annuler", DialogResult.Cancel, "times"),
      ],
      icon: MessageBoxIcon.Question,
      answers,
    }),
  );
}
