/*
 * Validates the prior agreements attached to the cares, and asks what to do with requests already
 * made when the prescription's date or prescriber is corrected afterwards. The question needs both
 * a correction, found by comparing the prescription with the previous header, and at least one
 * stored request; otherwise the result is null and the caller carries on. The answer reaches the
 * caller through the callback, and only the deletion answer changes the prescription, before the
 * callback runs.
 */
import { emptyDate } from "../../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { formatDate } from "../../../../foundation/dates/formatDate.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { textButton } from "../../../../foundation/messages/textButton.js";
import { setPropertyValue } from "../../../../foundation/model/Observable.js";
import { isSameValue } from "../../../../foundation/objects/comparer.js";
import { defaultDateFormat } from "../../../../foundation/objects/Values.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import type { TreatmentCareAgreementAsking } from "../../../../invoicing/contexts/wizardRun/TreatmentCareAgreementAsking.js";
import { getEPCotationName } from "../../../../records/acts/CotationHelper.js";
import type { Prescriber } from "../../../../records/people/prescribers/Prescriber.js";
import type { TreatmentCare } from "../../../../records/prescriptions/cares/TreatmentCare.js";
import type { TreatmentCareAgreement } from "../../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../../services/popups/InputsValidationResult.js";
import {
  ask,
  type Finding,
  firstFailure,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import { TreatmentCareAgreementInputsValidator } from "../../careActs/TreatmentCareAgreementInputsValidator.js";
import type { InputsValidator } from "../../InputsValidator.js";

/** The header as it was before the user corrected it. */
export interface PreviousHeader {
  /**
   * An empty previous date or a missing previous prescriber means there was nothing to correct, so
   * filling in the header for the first time raises no question.
   */
  previousDate?: Date | null;
  previousPrescriber?: Prescriber | null;
}

/** Its messages always name the prescription and the acts. */
export const checkAgreement = (
  validator: InputsValidator,
  request: TreatmentCareAgreementAsking | TreatmentCareAgreement,
  prescription: Prescription,
): InputsValidationResult =>
  new TreatmentCareAgreementInputsValidator(validator._inputsValidationMode, true).validate(request, prescription);

/**
 * Cares without an agreement drop out through the empty array. Each check is wrapped in a function
 * so that firstFailure decides whether to run it.
 */
export function checkAllAgreements(validator: InputsValidator, prescription: Prescription): InputsValidationResult {
  const agreements = prescription.getNotDeletedTreatmentCares().flatMap((care) => care.TreatmentCareAgreement ?? []);
  return firstFailure(...agreements.map((agreement) => () => checkAgreement(validator, agreement, prescription)));
}

/** A request for a prior agreement names the prescription's date and its prescriber. No answer restarts. */
export function askAboutOutdatedAgreements(
  prescription: Prescription,
  previous: PreviousHeader,
  callback: ValidateCallback,
): Finding {
  const correction = describeCorrection(prescription, previous);
  const cares = prescription.getNotDeletedTreatmentCares().filter(hasStoredRequest);
  // Null means there is nothing to ask, which lets checkHeader fall through to its own result.
  if (!correction || !cares.length) return null;

  // The first text completes "Vous avez corrigé", the second "Cette demande ne correspond"; both
  // carry their own markup and already escaped names.
  const [corrected, mismatch] = correction;
  const quotation = escapeText(getEPCotationName(cares, prescription.Treatments));
  const author = previous.previousPrescriber ? ` établie par ${nameOf(previous.previousPrescriber)}` : "";
  const { Yes, No, Cancel } = DialogResult;
  return ask({
    title: "Demande d'accord préalable faussée ?",
    message:
      `Vous avez corrigé ${corrected}.` +
      `\n\nOr, une demande d'accord préalable a déjà été faite pour les actes « <strong>${quotation}</strong> » pour une prescription du ${dateOf(previous.previousDate)}${author}.` +
      `\nCette demande <strong>ne correspond </strong>${mismatch}.` +
      "\nDe plus, si cette demande a déjà été envoyée, <strong>la sécurité sociale l'a reçue avec les anciennes informations</strong>." +
      "\n\nQue désirez-vous faire ?",
    buttons: [
      textButton("Supprimer cette demande pour la ré-établir", Yes, null, false),
      textButton("Conserver la demande existante", No),
      textButton("Annuler", Cancel),
    ],
    answers: {
      // The agreements are removed before the callback reports success, so whatever the caller
      // does next already sees the cares without them.
      [Yes]: () => {
        clearAgreements(prescription);
        callback(success());
      },
      [No]: () => callback(success()),
      [Cancel]: () => callback(silentFailure()),
    },
  });
}

/**
 * All three conditions are needed: the act still requires an agreement, the request is marked as
 * sent, and it is no longer new. A care without an agreement gives undefined, which Boolean turns
 * into false.
 */
const hasStoredRequest = ({ AgreementRequired, TreatmentCareAgreement: agreement }: TreatmentCare): boolean =>
  Boolean(AgreementRequired && agreement?.isSent() && !agreement.isNew());

/**
 * A missing date is replaced by the empty date, so formatDate is given a Date even when the user
 * has cleared the field.
 */
const dateOf = (date: Date | null | undefined): string =>
  `<strong>${formatDate(date ?? emptyDate(), defaultDateFormat)}</strong>`;

const nameOf = (prescriber: Prescriber | null | undefined): string =>
  `<strong>${escapeText(prescriber?.getFullName())}</strong>`;

/**
 * Gives the two message fragments for what changed, or null if nothing did. For example, a date
 * moved from 3 to 5 March with the same prescriber gives the pair about the date alone.
 */
function describeCorrection(
  { PrescriptionDate: date, Prescriber: prescriber }: Prescription,
  { previousDate, previousPrescriber }: PreviousHeader,
): [corrected: string, mismatch: string] | null {
  const isNewDate = !Dates.isNullOrEmpty(previousDate) && !isSameValue(date, previousDate);
  // Prescribers are compared by Id, so another object for the same person isn't a change. Removing
  // the prescriber counts as one.
  const isNewPrescriber = previousPrescriber != null && (!prescriber || prescriber.Id !== previousPrescriber.Id);
  // The double change must be tested first: either of the single cases below would also match it
  // and leave half of the correction out of the message.
  if (isNewDate && isNewPrescriber) {
    return [
      `la date de prescription et le prescripteur en indiquant « ${dateOf(date)} » et « ${nameOf(prescriber)} »`,
      "<strong>ni</strong> à la nouvelle date de prescription <strong>ni</strong> au nouveau prescripteur indiqués",
    ];
  }
  if (isNewDate) {
    return [
      `la date de prescription en indiquant le ${dateOf(date)}`,
      "<strong>pas</strong> à la nouvelle date de prescription indiquée",
    ];
  }
  if (!isNewPrescriber) return null;
  return [
    `le prescripteur en indiquant « ${nameOf(prescriber)} »`,
    "<strong>pas</strong> au nouveau prescripteur indiqué",
  ];
}

/** All of them, sent or not: they all rest on the former header. */
function clearAgreements(prescription: Prescription): void {
  // Reads Treatments directly instead of the "not deleted" getters used above, so the cares aren't
  // filtered on deletion here. The spread makes a real array of each collection, as flatMap
  // flattens nothing else.
  for (const care of prescription.Treatments.flatMap(({ TreatmentCares }) => [...TreatmentCares])) {
    if (!care.TreatmentCareAgreement) continue;
    // The object and its identifier go together; clearing just one would leave the care still
    // referring to the removed request.
    setPropertyValue(care, "TreatmentCareAgreement", null);
    setPropertyValue(care, "TreatmentCareAgreementId", null);
  }
}
