/*
 * Checks the insurance side of a prescription: the AMO support, the AMC support and the choice of
 * third-party payment. The exported checks are independent of each other and don't change the
 * prescription themselves. Most of the detail is left to the two support validators, while the
 * rules that tie supports, risk and payment mode together are written here. The prescription's
 * details are added to a result at the end, once the first problem has been found.
 */
import { RiskType } from "../../../../codes/amo/RiskType.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import { InputsValidationResult } from "../../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, firstFailure, success } from "../../../../services/popups/inputsValidation.js";
import { AmcSupportInputsValidator } from "../../coverage/AmcSupportInputsValidator.js";
import { AmoSupportInputsValidator } from "../../coverage/AmoSupportInputsValidator.js";
import { isSecuredWithCards } from "../../coverage/isSecuredWithCards.js";
import type { InputsValidator } from "../../InputsValidator.js";

export function checkAmoSupport(validator: InputsValidator, prescription: Prescription): InputsValidationResult {
  const result = new AmoSupportInputsValidator(validator._inputsValidationMode).validateAmoSupport(prescription);
  return validator._completeInvalidMessageWithPrescriptionInfos(result, prescription);
}

export function checkAmcSupport(validator: InputsValidator, prescription: Prescription): InputsValidationResult {
  const { AmcSupport: support } = prescription;
  const amcValidator = new AmcSupportInputsValidator(validator._inputsValidationMode);
  // The missing support is tested first, as the later checks are handed that same support, which
  // may be undefined or null when saving.
  const result = firstFailure(
    () =>
      lacksComplementary(validator, prescription)
        ? failure(
            "AmcSupport",
            "Pour établir une facture dans le mode TP AMC, les données AMC doivent avoir été indiquées dans la prescription.",
            "Données AMC requise en TP AMC",
          )
        : null,
    () => amcValidator.validateADRiAmcSupportCompatibility(support, prescription),
    () => checkBasicAme(prescription),
    () => amcValidator.validateSpecificityInfosConsistency(support, prescription),
  );
  return validator._completeInvalidMessageWithPrescriptionInfos(result, prescription);
}

/** Who has a Vitale card has no basic state medical aid (AME). The caller adds the note. */
export function checkBasicAme(prescription: Prescription): Finding {
  const { Patient: patient } = prescription;
  // Both facts are needed for a failure: a patient with a Vitale card and a prescription under
  // basic AME. Without a patient the check passes.
  if (!patient?.getVitale() || !prescription.isAmeB()) return null;
  return new InputsValidationResult("AmcSupport", patient.getAmeBaseIncompatibilityMsgBoxInfos());
}

export function checkThirdPaying(validator: InputsValidator, prescription: Prescription): InputsValidationResult {
  // Null from the search means no problem, and is turned into a success because the callers of
  // this function expect a result.
  const result = findThirdPayingProblem(validator, prescription) ?? success();
  return validator._completeInvalidMessageWithPrescriptionInfos(result, prescription);
}

/**
 * Shared by the AMC and third-party payment checks so that they agree on the condition. With
 * AmcPayingThird true and no AmcSupport, invoicing fails in both, one pointing at the support and
 * the other at the payment mode; saving passes this test.
 */
const lacksComplementary = (validator: InputsValidator, { AmcPayingThird, AmcSupport }: Prescription): boolean =>
  AmcPayingThird === true && !AmcSupport && validator._isAtLeastForInvoicing();

function findThirdPayingProblem(validator: InputsValidator, prescription: Prescription): Finding {
  const { AmoPayingThird: amo, AmcPayingThird: amc } = prescription;
  const isInvoicing = validator._isAtLeastForInvoicing();
  // Only null or undefined means "not chosen": false is a valid choice. When saving, the choice
  // may still be open.
  if (amo == null && isInvoicing) {
    return failure("AmoPayingThird", "Le mode de tiers-payant AMO n'a pas été choisi.", "Tiers-payant AMO requis");
  }
  if (amc == null && isInvoicing) {
    return failure("AmcPayingThird", "Le mode de tiers-payant AMC n'a pas été choisi.", "Tiers-payant AMC requis");
  }
  // This one doesn't depend on invoicing, so the combination is refused as early as saving. It
  // comes before the test for a missing complementary, as adding one wouldn't solve it.
  if (amc && prescription.RiskType === RiskType.FreeCare && isSecuredWithCards(prescription.SecureType)) {
    return failure(
      "AmcPayingThird",
      "Il n'est pas possible de pratiquer le tiers-payant AMC pour une prise en charge en Soins Médicaux Gratuits (SMG).",
      "Tiers-payant AMC impossible en SMG",
    );
  }
  if (!lacksComplementary(validator, prescription)) return null;
  return failure(
    "AmcPayingThird",
    "Pour appliquer le tiers-payant AMO + AMC ou AMC, une complémentaire doit être indiquée dans la prescription.",
    "Tiers-payant AMC impossible",
  );
}
