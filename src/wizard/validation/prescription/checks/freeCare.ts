/*
 * Checks the SMG support of a prescription and asks the two confirmations that go with its amount
 * when a free care prescription is saved. Each question is guarded by a flag that remembers the
 * answer, because validation may go through the same function again once the user has replied. A
 * success returned here means that there is nothing to ask; the other outcomes come through the
 * callback or by resuming the validation.
 */
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../../foundation/messages/MessageBoxDefaultButton.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../../services/popups/InputsValidationResult.js";
import {
  ask,
  failure,
  onAnswer,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import { AmoSupportInputsValidator } from "../../coverage/AmoSupportInputsValidator.js";
import type { InputsValidator } from "../../InputsValidator.js";

const { Yes, No, Cancel } = DialogResult;

export function checkSmg(validator: InputsValidator, prescription: Prescription): InputsValidationResult {
  const result = new AmoSupportInputsValidator(validator._inputsValidationMode).validateSmg(prescription);
  return validator._completeInvalidMessageWithPrescriptionInfos(result, prescription);
}

/** When invoicing, the pricing rules ask these questions. */
const isSavedFreeCare = (validator: InputsValidator, prescription: Prescription): boolean =>
  validator._isForSaving() && prescription.RiskType === RiskType.FreeCare;

export function askForAllSmgActs(
  validator: InputsValidator,
  prescription: Prescription,
  callback: ValidateCallback,
): InputsValidationResult {
  // Without a support the amount counts as 0, and the question is skipped: it makes sense only for
  // an agreed amount above zero. An amount of 12.5 is shown as 12.50 €.
  const amount = prescription.AmoSupport?.SmgAmount ?? 0;
  if (!isSavedFreeCare(validator, prescription) || amount <= 0 || prescription.allSmgAllowancesAddedConfirmationAsked)
    return success();
  const reason =
    `L'accord de prise en charge SMG d'un montant de ${amount.toFixed(2)} € n'est valable que pour 1 seule facture.` +
    "\n\nC'est pourquoi, la facture doit comporter l'ensemble des soins correspondant à cet accord.";
  return ask({
    title: "Tous les actes SMG saisis ?",
    message: `${validator._addPrescriptionInfos(reason, prescription)}\n\nAvez-vous saisi tous les actes relatifs à cet accord de prise en charge SMG ?`,
    buttons: MessageBoxButtons.YesNo,
    defaultButton: MessageBoxDefaultButton.Button2,
    answers: {
      [Yes]: validator._goOnWith(prescription, { allSmgAllowancesAddedConfirmationAsked: true }),
      // The user has just said that acts are missing, so the validation stops without a further
      // message.
      [No]: () => callback(silentFailure()),
    },
  });
}

/**
 * Decides only whether the question may be put; the amount itself is examined by
 * validateNoSmgAmount, which receives the answers to use.
 */
export function askForZeroSmgAmount(
  validator: InputsValidator,
  prescription: Prescription,
  callback: ValidateCallback,
): InputsValidationResult {
  const { AmoSupport: support } = prescription;
  if (!isSavedFreeCare(validator, prescription) || !support || support.smgAmountZeroConfirmed) return success();
  const answers = onAnswer({
    [Yes]: () => {
      // The flag must be set before restarting, otherwise the new pass would get past the guard
      // above and ask again. It sits on the support, not on the prescription.
      support.smgAmountZeroConfirmed = true;
      validator._restartValidate(prescription);
    },
    // Declining the zero amount sends the user to the amount field with a message that asks for
    // it.
    [No]: () =>
      callback(
        failure("AmoSupport.SmgAmount", "Veuillez indiquer le montant de prise en charge SMG.", "Montant SMG à saisir"),
      ),
    [Cancel]: () => callback(validator._getCancelValidationResult()),
  });
  const note = validator._addPrescriptionInfos("", prescription);
  return new AmoSupportInputsValidator(validator._inputsValidationMode).validateNoSmgAmount(support, note, answers);
}
