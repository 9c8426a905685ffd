/*
 * Compares the acts of a prescription with the risk it is covered under and, when some don't fit,
 * lets the user go on or come back to correct them. The unfit cares are collected first; with
 * none, the callback is answered at once, otherwise the answer comes later from the button chosen
 * in the message box. The text is built from the cares already found, so describeActsAgainstRisk
 * makes no check of its own.
 */
import { RiskType, RiskTypeHelper } from "../../../../codes/amo/RiskType.js";
import { orderBy } from "../../../../foundation/lists/ordering.js";
import { distinct } from "../../../../foundation/lists/querying.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import { textButton } from "../../../../foundation/messages/textButton.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import * as Strings from "../../../../foundation/texts/Strings.js";
import { getAllowanceDiverse } from "../../../../records/acts/lookups/rows.js";
import type { TreatmentCare } from "../../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../../records/prescriptions/treatments/Treatment.js";
import {
  questionBox,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import type { PrescriptionInputsValidator } from "../PrescriptionInputsValidator.js";

/** Warns of the acts whose code the SESAM-Vitale tables don't allow for the risk. They can be forced when invoicing. */
export function checkActsAgainstRisk(
  validator: PrescriptionInputsValidator,
  prescription: Prescription,
  callback: ValidateCallback,
): void {
  const cares = findUnfitActs(validator, prescription);
  if (!cares.length) {
    callback(success());
    return;
  }
  const { title, message } = describeActsAgainstRisk(
    prescription.RiskType,
    prescription.getNotDeletedTreatments(),
    cares,
  );
  const { Ok, Cancel } = DialogResult;
  // Going on counts as a success, so unfit acts don't block the prescription. Correcting gives a
  // silent failure, as this box has already told the user why.
  showAndCallback(
    questionBox({
      title,
      message: validator._addPrescriptionInfos(message, prescription),
      buttons: [
        textButton("Continuer, je forcerai la facturation", Ok, "check", false),
        textButton("Corriger", Cancel, "times", true),
      ],
      icon: MessageBoxIcon.Information,
      defaultButton: MessageBoxDefaultButton.Button2,
      answers: { [Ok]: () => callback(success()), [Cancel]: () => callback(silentFailure()) },
    }),
  );
}

function findUnfitActs(validator: PrescriptionInputsValidator, prescription: Prescription): TreatmentCare[] {
  // A missing risk is treated as None, which skips the check: there is nothing to compare the acts
  // with.
  const risk = prescription.RiskType ?? RiskType.None;
  if (risk === RiskType.None) return [];
  const { allowanceDiverses } = validator._getTreatmentEditingContext();
  // The comparison with false matters: when no row is found for the code, the optional call gives
  // undefined and the care isn't reported.
  return prescription
    .getNotDeletedTreatmentCares()
    .filter((care) => getAllowanceDiverse(allowanceDiverses, care.AllowanceCode)?.isRiskTypeAllowed(risk) === false);
}

export function describeActsAgainstRisk(
  risk: RiskType,
  treatments: readonly Treatment[],
  cares: readonly TreatmentCare[],
): MessageBoxInfo {
  // Goes back through the treatments because the name of a care depends on its treatment's
  // reference date. Cares are matched by identity, so the list must hold the same objects as the
  // treatments, not copies.
  const quotations = treatments.flatMap((treatment) =>
    treatment
      .getNotDeletedTreatmentCares()
      .filter((care) => cares.includes(care))
      .map((care) => care.toCotationName(treatment.getCareInfoRefDate())),
  );
  // The wording follows the distinct names, not the number of cares: A, B and A give the plural
  // with two names, while A and A give the singular.
  const names = orderBy(distinct(quotations), (name) => name);
  const [theActs, theseActs] = names.length > 1 ? ["les actes", "ces actes"] : ["l'acte", "cet acte"];
  const label = RiskTypeHelper.toText(risk);
  return new MessageBoxInfo(
    `La prise en charge <strong>${label}</strong> n'est pas compatible avec ${theActs} <strong>${escapeText(Strings.joinWithLastElementDifferentSeparator(names))}</strong>.` +
      `\n\nIndiquez une <strong>autre prise en charge</strong> ou saisissez ${theseActs} dans une <strong>autre prescription</strong>.`,
    `Prise en charge ${label} incompatible`,
  );
}
