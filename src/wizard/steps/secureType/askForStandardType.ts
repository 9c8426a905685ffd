/*
 * Asks the user to accept the move to a standard prescription and warns when treatments would be
 * lost by it. The treatments that aren't deleted are checked for acts, then for care locations,
 * that don't fit the standard type. The resulting sentence goes into the message and also decides
 * how the accepting button reads and whether accepting deletes anything. The prescription's type
 * isn't changed here: that is left to the caller, who learns the answer through the callback.
 */
import { CareLocationTypeHelper } from "../../../codes/prescriptions/CareLocationTypeHelper.js";
import { ePrescriptionType, ePrescriptionTypeHelper } from "../../../codes/prescriptions/ePrescriptionType.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { questionBox } from "../../../services/popups/inputsValidation.js";
import * as PrescriptionTypeHelper from "../../workflows/treatments/PrescriptionTypeHelper.js";

const { Yes, Cancel } = DialogResult;
const { Standard } = ePrescriptionType;

/** HAD and SSIAD only know standard prescriptions. Accepting removes treatments that one couldn't hold. */
export function askForStandardType(prescription: Prescription, callback: (isAccepted: boolean) => void): void {
  const treatments = prescription.getNotDeletedTreatments();
  const acts = PrescriptionTypeHelper.getInvalidTreatmentCares(treatments, Standard);
  const places = PrescriptionTypeHelper.getInvalidCareLocationTypes(treatments, Standard);
  // Acts come first: places are described only when no act is at fault, so the user reads one
  // reason at most. An empty string means that nothing will be lost.
  const loss =
    describeLoss(acts, ["l'acte", "les actes"], treatments) ||
    describeLoss(
      places.map((place) => CareLocationTypeHelper.toText(place)),
      ["le lieu", "les lieux"],
      treatments,
    );
  const accept = () => {
    // Removes all treatments, not just the incompatible ones, and does so before the callback, so
    // the caller finds them gone.
    if (loss) prescription.removeAllTreatments();
    callback(true);
  };
  showAndCallback(
    questionBox({
      title: "Changement du mode de facturation",
      message: `En sélectionnant le mode <strong>HAD/SSIAD</strong>, la prescription ne sera plus considérée comme une prescription de type ${nameType(prescription.Type)} mais comme une prescription de type ${nameType(Standard)}.<br/><br/>${loss}`,
      icon: MessageBoxIcon.Question,
      buttons: [
        loss
          ? textButton("Poursuivre et supprimer les traitements", Yes, "delete")
          : textButton("Poursuivre", Yes, "check"),
        textButton("Annuler", Cancel, "close"),
      ],
      answers: { [Yes]: accept, [Cancel]: () => callback(false) },
    }),
  );
}

const nameType = (type: ePrescriptionType) => `<strong>${ePrescriptionTypeHelper.toText(type)}</strong>`;

function describeLoss(
  names: readonly string[],
  [one, several]: [string, string],
  treatments: readonly Treatment[],
): string {
  if (names.length === 0) return "";
  // One name gives « l'acte … saisi … n'est pas compatible », two give « les actes … saisis … ne
  // sont pas compatibles ».
  const [subject, plural, verb] =
    names.length > 1 ? [several, "s", "ne sont pas compatibles"] : [one, "", "n'est pas compatible"];
  // The message is HTML, so the joined names are escaped before they go into it.
  const list = escapeText(Strings.joinWithLastElementDifferentSeparator(names));
  // Counts treatments, not names: two acts in a single treatment read « les actes … dans le
  // traitement ».
  const place = treatments.length > 1 ? "les traitements" : "le traitement";
  return (
    `Or ${subject} <strong>${list}</strong> saisi${plural} dans <strong>${place}</strong> ${verb} avec le type de prescription ${nameType(Standard)}.<br/><br/>` +
    "<strong>En changeant de mode</strong> de prescription, <strong>tous les traitements</strong> saisis seront supprimés</strong>."
  );
}
