/*
 * Walks through the prescribed acts that clash with a series of care and shows one warning box for
 * each distinct act, waiting for the answer before going on. Accepting leads to the next act, and
 * cancelling ends the validation with a silent failure. No answer is stored, which is why the same
 * warning returns at the next validation.
 */
import { distinct } from "../../../foundation/lists/querying.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { buildIncompatibilityWithCareSeriesNgapUsageMessageBoxInfo as buildWarning } from "../../../rules/ngap/checks/incompatibilityMessages.js";
import { NgapEngine } from "../../../rules/ngap/NgapEngine.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { questionBox, silentFailure, success } from "../../../services/popups/inputsValidation.js";
import { getPrescribedActs } from "./prescribedActs.js";

const { Ok, Cancel } = DialogResult;

const promiseOfCare = "Ok, je serai vigilant(e) lors de la saisie d'une autre prescription et lors de la facturation";

/**
 * Some acts can't be invoiced while the patient has a series of care. Its prescription may not be entered yet, so
 * the user is warned at every validation.
 */
export class NgapIncompatibilityWithCareSeriesInputsValidator {
  /** The simulated user recognises the warning by it. */
  static readonly buildIncompatibilityWithCareSeriesNgapUsageMessageBoxInfo = buildWarning;

  constructor(private readonly prescription: Prescription) {}

  async validate(): Promise<InputsValidationResult> {
    for (const ngap of this.getIncompatibleWithCareSeriesNgaps()) {
      // Awaited inside the loop so that two boxes are never requested at once; after a cancel, the
      // remaining acts aren't shown.
      const result = await this.showNgapUsageWarning(ngap);
      if (!result.success) return result;
    }
    return success();
  }

  private getIncompatibleWithCareSeriesNgaps(): Ngap[] {
    // A care without an ngap contributes an empty list and so drops out.
    const ngaps = getPrescribedActs(this.prescription).flatMap(({ care }) => care.ngap ?? []);
    const concerned = ngaps.filter((ngap) => NgapEngine.SpecificRules.isIncompatibleWithCareSeries(ngap));
    // The same act in two treatments has one Id and raises one box.
    return distinct(concerned, ({ Id }) => Id);
  }

  private showNgapUsageWarning(ngap: Ngap): Promise<InputsValidationResult> {
    const { substituteNgapName } = NgapEngine.SpecificRules.getIncompatibleWithCareSeriesRule(ngap);
    const { message, title } = buildWarning(ngap.NgapName, substituteNgapName);
    // The order matters: Button2, the default below, is "Annuler", so the promise has to be chosen
    // deliberately.
    const buttons = [textButton(promiseOfCare, Ok, "check", false), textButton("Annuler", Cancel, "times", true)];
    // Turns the callbacks of the box into a promise. Cancelling resolves it too, so validate
    // receives a result and not an exception.
    return new Promise((resolve) => {
      const answers = { [Ok]: () => resolve(success()), [Cancel]: () => resolve(silentFailure()) };
      showAndCallback(
        questionBox({ title, message, buttons, answers, defaultButton: MessageBoxDefaultButton.Button2 }),
      );
    });
  }
}
