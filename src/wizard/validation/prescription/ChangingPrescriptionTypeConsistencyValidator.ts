/*
 * Checks that the acts, then the places, of the treatments not deleted fit the new type of a
 * prescription, and asks the user what to do where they don't. Both checks gather names and pass
 * them to a shared step, which succeeds at once on an empty list and otherwise words the question.
 * The answer acts on the prescription itself: going on removes the treatments and succeeds,
 * cancelling restores the former type and fails silently. The caller must therefore have set the
 * new type beforehand.
 */
import { CareLocationTypeHelper } from "../../../codes/prescriptions/CareLocationTypeHelper.js";
import { type ePrescriptionType, ePrescriptionTypeHelper } from "../../../codes/prescriptions/ePrescriptionType.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { questionBox, silentFailure, success } from "../../../services/popups/inputsValidation.js";
import {
  getInvalidCareLocationTypes,
  getInvalidTreatmentCares,
} from "../../workflows/treatments/PrescriptionTypeHelper.js";

export interface TypeChange {
  /** Already holds the new type. */
  prescription: Prescription;
  /**
   * Needed only for cancelling, which writes it back to the prescription.
   */
  previousType: ePrescriptionType;
}

/** Each type of prescription allows only some acts and places. Where those entered don't fit, they go, or the change does. */
export class ChangingPrescriptionTypeConsistencyValidator {
  async validate(change: TypeChange): Promise<InputsValidationResult> {
    const result = await this.validateTreatmentCares(change);
    // Acts are settled first. If the user agrees to remove the treatments there, none are left for
    // the check of places, so the question isn't asked twice. If the user cancels, the places
    // aren't looked at.
    return result.success ? this.validateCareLocationTypes(change) : result;
  }

  async validateTreatmentCares(change: TypeChange): Promise<InputsValidationResult> {
    const { prescription } = change;
    const names = getInvalidTreatmentCares(prescription.getNotDeletedTreatments(), prescription.Type);
    return this.askAbout(change, names, names.length > 1 ? ["Les actes", "Actes"] : ["L'acte", "Acte"]);
  }

  async validateCareLocationTypes(change: TypeChange): Promise<InputsValidationResult> {
    const { prescription } = change;
    const places = getInvalidCareLocationTypes(prescription.getNotDeletedTreatments(), prescription.Type);
    // Places come as codes and need their display text, whereas the acts already come as names.
    const names = places.map((place) => CareLocationTypeHelper.toText(place));
    return this.askAbout(change, names, names.length > 1 ? ["Les lieux", "Lieux"] : ["Le lieu", "Lieu"]);
  }

  askForRemovingInvalidTreatments(
    { prescription, previousType }: TypeChange,
    message: string,
    title: string,
  ): Promise<InputsValidationResult> {
    const { Yes, Cancel } = DialogResult;
    // The promise stays pending until one of the two answers runs, so a caller that awaits it
    // waits for the user.
    return new Promise((resolve) => {
      const answers = {
        [Yes]: () => {
          // Takes out the fitting treatments too, as the message announces. The new type stays.
          prescription.removeAllTreatments();
          resolve(success());
        },
        [Cancel]: () => {
          // The former type is back before the promise resolves, so whoever awaits the result
          // already finds it in place.
          setPropertyValue(prescription, "Type", previousType);
          resolve(silentFailure());
        },
      };
      const buttons = [
        textButton("Poursuivre et supprimer les traitements", Yes, "delete"),
        textButton("Annuler", Cancel, "close"),
      ];
      showAndCallback(questionBox({ title, message, buttons, icon: MessageBoxIcon.Question, answers }));
    });
  }

  private async askAbout(
    change: TypeChange,
    names: readonly string[],
    [subject, noun]: readonly [string, string],
  ): Promise<InputsValidationResult> {
    if (!names.length) return success();
    const { prescription } = change;
    // The subject and verb agree with the number of names, while treatments are counted apart: two
    // acts in one treatment give "Les actes ... saisis dans le traitement ne sont pas
    // compatibles".
    const [s, verdict] = names.length > 1 ? ["s", "ne sont pas compatibles"] : ["", "n'est pas compatible"];
    const treatments = prescription.getNotDeletedTreatments().length > 1 ? "les traitements" : "le traitement";
    const type = ePrescriptionTypeHelper.toText(prescription.Type);
    // The message is markup, so the joined names are escaped before they go between its tags.
    return this.askForRemovingInvalidTreatments(
      change,
      `${subject} <strong>${escapeText(Strings.joinWithLastElementDifferentSeparator(names))}</strong> saisi${s} dans <strong>${treatments}</strong> ${verdict} avec le <strong>type de prescription ${type}</strong>.<br/><br/>` +
        "<strong>En changeant de type</strong> de prescription, <strong>tous les traitements</strong> saisis seront <strong>supprimés</strong>.",
      `${noun} saisi${s} incompatible${s} avec une prescription ${type}`,
    );
  }
}
