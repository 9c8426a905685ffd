/*
 * Asks for confirmation when the prescription being renewed had the supplement and no treatment of
 * the new one has it. With nothing dropped, or with the question already put, it reports success
 * at once. Otherwise the dialog decides: going back to verify ends in a silent failure, while
 * saving goes on through the validator with the flag that keeps the question from being put again.
 */
import * as Dates from "../../../../foundation/dates/Dates.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { textButton } from "../../../../foundation/messages/textButton.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import {
  questionBox,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import type { InputsValidator } from "../../InputsValidator.js";

/** A renewal doesn't carry the Covid-19 supplement for care homes (EHPAD) over, which is easily overlooked. */
export function askForEhpadSupplement(
  validator: InputsValidator,
  prescription: Prescription,
  callback: ValidateCallback,
): void {
  const treatments = prescription.getNotDeletedTreatments();
  // One remaining treatment with the supplement is enough to skip the question; deleted treatments
  // don't count.
  const isDropped =
    prescription.prescriptionToRenewEhpadSupplement && !treatments.some(({ EhpadSupplement }) => EhpadSupplement);
  if (!isDropped || prescription.prescriptionToRenewEhpadSupplementConfirmationAsked) {
    callback(success());
    return;
  }
  const { Ok, Cancel } = DialogResult;
  // With one treatment the button reads « Vérifier le traitement », with three « Vérifier les 3
  // traitements ».
  const toVerify = treatments.length < 2 ? "le traitement" : `les ${treatments.length} traitements`;
  showAndCallback(
    questionBox({
      title: "Absence de majoration",
      message:
        `Cette prescription est le renouvellement de la prescription du <strong>${Dates.getDefaultDateText(prescription.prescriptionToRenewDate)}</strong> qui possède au moins un traitement avec la majoration <strong>` +
        '"Facturer systématiquement un complément de cotation (Covid-19 en EHPAD)"</strong>.' +
        "<br/><br/>Or, <strong>aucun traitement</strong> ne possède cette majoration dans la nouvelle prescription.",
      buttons: [textButton(`Vérifier ${toVerify}`, Cancel, "undo"), textButton("Enregistrer", Ok, "floppy-o")],
      answers: {
        // This answer reports to the callback directly, whereas the other one uses what _goOnWith
        // returns as its handler.
        [Cancel]: () => callback(silentFailure()),
        [Ok]: validator._goOnWith(prescription, { prescriptionToRenewEhpadSupplementConfirmationAsked: true }),
      },
    }),
  );
}
