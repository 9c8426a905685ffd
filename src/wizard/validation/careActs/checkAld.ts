/*
 * Brings an act's ALD flag in line with its prescription, and asks the user when the act's
 * relation isn't known yet. The prescription is settled first through the validator, and only then
 * does the act end in success, a refusal or a question. A yes or no is written on the act and
 * restarts the validation, so the next run finds the answer there and doesn't ask again.
 * Cancelling changes nothing on the act and reports through the callback.
 */
import { RiskType } from "../../../codes/amo/RiskType.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  ask,
  failure,
  type Question,
  success,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import type { RiskTypeDatasValidator } from "../RiskTypeDatasValidator.js";
import { type EnteredCare, enteredAtInBold } from "./EnteredCare.js";
import { noteOn } from "./forcings.js";

const { Yes, No, Cancel } = DialogResult;

/** Settles first whether the prescription relates to the long-term illness (ALD), then whether the act does. */
export function checkAld(
  validator: RiskTypeDatasValidator,
  checked: EnteredCare,
  callback: ValidateCallback,
): InputsValidationResult {
  const { care, treatment, prescription } = checked;
  // For any other risk type the act passes with its ALD flag left as it is.
  if (prescription.RiskType !== RiskType.Disease) return success();
  // The chain stops at the first step that returns false. The booleans don't say why, so the
  // outcome is then read from the validator's `_inputsValidationResult`.
  const isPrescriptionSettled =
    validator._validateAldPrescription(prescription, treatment, care, callback) &&
    validator._validateAldForcing(prescription, callback) &&
    validator._validateAmoThirdPayingMode(prescription, callback);
  if (!isPrescriptionSettled) return validator._inputsValidationResult;
  // With an unrelated prescription there is nothing to ask: a flagged act is refused, an unflagged
  // one passes.
  if (!prescription.PrescriptionAld) return care.AldRelated ? refuseRelation(validator, checked) : success();
  if (care.AldRelated) return success();
  // An unset AldRelated can mean "no" or "not asked yet", and AldQuestionAsked tells them apart.
  // After "Non" the new run finds false and true, skips the question and goes on below.
  if (!care.AldQuestionAsked) return askForRelation(validator, checked, callback);
  // One unrelated act ends "all acts", which would mark it again.
  prescription.allAllowanceAldRelated = false;
  prescription.updateAldCareType();
  return success();
}

const nameAct = ({ care, date }: EnteredCare): string =>
  `<strong>${escapeText(care.getNgapOrCotationText(date))}</strong>${enteredAtInBold(care)}`;

function refuseRelation(validator: RiskTypeDatasValidator, checked: EnteredCare): InputsValidationResult {
  const { care, treatment, prescription } = checked;
  const reason = `La prescription n'étant pas en rapport avec le protocole ALD, l'acte ${nameAct(checked)} ne peut pas l'être également.`;
  return failure(
    "AldRelated",
    `${validator._addPrescriptionInfos(reason, prescription, treatment, care)}\n\nDécochez le rapport de cet acte avec le protocole ALD.`,
    "Rapport avec le protocole ALD impossible",
  );
}

function askForRelation(
  validator: RiskTypeDatasValidator,
  checked: EnteredCare,
  callback: ValidateCallback,
): InputsValidationResult {
  // Both fields are set before the restart because the new run reads them. Without
  // AldQuestionAsked, a "Non" would bring the same question back each time. The callback isn't
  // called here, as the new run answers.
  const goOn = (isRelated: boolean) => () => {
    checked.care.AldRelated = isRelated;
    checked.care.AldQuestionAsked = true;
    validator._restartValidate(checked.prescription);
  };
  const note = noteOn(validator, checked);
  // An empty note stays an empty string, so the blank line appears only when there is a note above
  // the question.
  const question: Question = {
    title: "Acte en rapport avec l'ALD ?",
    message: `${note && `${note}\n\n`}L'acte ${nameAct(checked)} est-il <strong>en rapport avec</strong> le protocole <strong>ALD</strong> ?`,
    buttons: [
      textButton("Acte en rapport avec l'ALD", Yes, "check"),
      textButton("Non", No, "check", true),
      textButton("Annuler", Cancel, "close"),
    ],
    icon: MessageBoxIcon.Question,
    defaultButton: MessageBoxDefaultButton.Button3,
    answers: { [Yes]: goOn(true), [No]: goOn(false), [Cancel]: () => callback(validator._getCancelValidationResult()) },
  };
  return ask(question, "AldRelated");
}
