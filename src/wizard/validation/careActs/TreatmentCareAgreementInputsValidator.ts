/*
 * Turns either an agreement or the wizard's request for one into a single form, then runs two
 * checks on it: the sending date first, the answer second. The first failure is completed with the
 * prescription's details and kept as the validator's result. How strict the checks are depends on
 * the mode and on whether the request is marked as sent.
 */
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { min } from "../../../foundation/lists/ordering.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { TreatmentCareAgreementAsking } from "../../../invoicing/contexts/wizardRun/TreatmentCareAgreementAsking.js";
import { getEPCotationName } from "../../../records/acts/CotationHelper.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import { compareDateToDate } from "../../../records/prescriptions/prescription/compareDateToDate.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { type Finding, failure, firstFailure } from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";

/** An agreement with the acts that it covers. */
interface Request {
  readonly agreement: TreatmentCareAgreement;
  /**
   * Without the deleted acts. They are named in the messages and also decide which treatments
   * count for the latest sending date.
   */
  readonly cares: readonly TreatmentCare[];
  readonly prescription: Prescription;
}

/**
 * The property path given to each failure about the date, whether it is missing or out of order.
 */
const sendDate = "TreatmentCareAgreement.SendDate";
const ofSending = "d'envoi de la demande d'accord préalable";

/** Checks when the request for a prior agreement was sent, and that the AMO's answer is entered. */
export class TreatmentCareAgreementInputsValidator extends InputsValidator {
  validate(
    subject: TreatmentCareAgreement | TreatmentCareAgreementAsking,
    prescription: Prescription,
  ): InputsValidationResult {
    const request = toRequest(subject, prescription);
    // The order matters for a sent request that lacks both date and answer: when invoicing, the
    // user is told of the date first.
    const result = firstFailure(
      () => this.validateSendDate(request),
      () => this.validateResponse(request),
    );
    return this._keep(this._completeInvalidMessageWithPrescriptionInfos(result, prescription, null, request.cares));
  }

  /**
   * A date that is present is compared only if the request was sent. A missing one is refused in
   * every mode for a sent request, but for an unsent one only from invoicing after a correction
   * onwards.
   */
  private validateSendDate(request: Request): Finding {
    const { SendDate, agreementSent } = request.agreement;
    if (!Dates.isNullOrEmpty(SendDate)) return agreementSent ? validateDateOrder(SendDate, request) : null;
    if (!agreementSent && !this._isAtLeastForInvoicingAfterPrescriptionCorrection()) return null;
    return failure(
      sendDate,
      `La date ${ofSending} doit être indiquée pour ${nameActs(request)}.`,
      "Date d'accord préalable requise",
    );
  }

  /**
   * Asks for an answer only to a sent request, and from a lower mode than the one at which an
   * unsent request needs its date. So forInvoicingOnlyValidation lets an unsent request without a
   * date pass, but not a sent one without an answer.
   */
  private validateResponse(request: Request): Finding {
    const { ResponseCode, agreementSent } = request.agreement;
    if (!agreementSent || ResponseCode || !this._isAtLeastForInvoicing()) return null;
    return failure(
      "TreatmentCareAgreement.ResponseCode",
      `La réponse à la demande d'accord préalable doit être indiquée pour ${nameActs(request)}.`,
      "Réponse à l'accord préalable requise",
    );
  }
}

function toRequest(
  subject: TreatmentCareAgreement | TreatmentCareAgreementAsking,
  prescription: Prescription,
): Request {
  // The two types are told apart at run time by a member that the wizard's request has. Its own
  // list of acts then applies, without looking at the agreement that each act holds.
  if ("getTcs" in subject) {
    return { agreement: subject.treatmentCareAgreement, cares: notDeleted(subject.getTcs()), prescription };
  }
  // Compares references: an act whose agreement has the same content but is another object isn't
  // covered.
  const isCovered = (care: TreatmentCare) => care.AgreementRequired && care.TreatmentCareAgreement === subject;
  return { agreement: subject, cares: prescription.getNotDeletedTreatmentCares().filter(isCovered), prescription };
}

/** The request follows the prescription, and must have left by the first day of its acts. */
function validateDateOrder(date: Date, { cares, prescription }: Request): InputsValidationResult {
  // Keeps the treatments that hold at least one covered act. When there are several, the earliest
  // start sets the limit.
  const beginDates = prescription
    .getNotDeletedTreatments()
    .filter(({ TreatmentCares }) => TreatmentCares.some((care) => cares.includes(care)))
    .map(({ CareBeginDate }) => CareBeginDate)
    .filter((begin) => !Dates.isNullOrEmpty(begin));
  // For a prescription of 01/03 with care from 05/03, 28/02 fails the first comparison and 06/03
  // the second, while 05/03 passes both.
  return firstFailure(
    () => prescription.compareDateToPrescriptionDate(date, sendDate, ofSending, ComparerResult.Greater),
    () => compareDateToDate(date, sendDate, ofSending, min(beginDates), "de début des soins", ComparerResult.Smaller),
  );
}

/**
 * The plural depends on the count of an act, not on the number of acts: PLU and IM once each give
 * "l'acte", 3 x PLU gives "les actes". A missing count is taken as 1. The name is escaped because
 * the message is markup, so its "&" becomes "&amp;".
 */
function nameActs({ cares, prescription }: Request): string {
  const acts = cares.some(({ Counting }) => (Counting ?? 1) > 1) ? "les actes" : "l'acte";
  return `${acts} ${escapeText(getEPCotationName(cares, prescription.Treatments))}`;
}
