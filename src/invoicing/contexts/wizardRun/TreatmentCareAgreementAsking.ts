/*
 * Holds what is needed to ask about one prior agreement: the agreement, the acts it covers, their
 * prescription and the span of the care dates. The constructor checks its arguments, derives the
 * dates once and then listens to the agreement. From then on a change of agreementSent clears the
 * answers that depend on it and renews the help text. The wording itself comes from
 * agreementTexts.js, which reads the instance back.
 */
import { TreatmentCareAgreementResponse } from "../../../codes/acts/TreatmentCareAgreementResponse.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { max, min } from "../../../foundation/lists/ordering.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { addChangeListener } from "../../../platform/changes.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";
import { getEPCotationName } from "../../../records/acts/CotationHelper.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { engine } from "../../../shared.js";
import { describeRequest, explainSending } from "./agreementTexts.js";
import type { InvoiceStepContext } from "./InvoiceStepContext.js";

/** Asks the user about the request for one prior agreement (EP), which covers one or more acts. */
export class TreatmentCareAgreementAsking extends ObservableObject {
  /** Null as soon as one of the acts' treatments has no begin. */
  firstAllowanceDate: Date | null;
  /**
   * Null when no end is known; the request then reads "à partir du" with the first date alone.
   */
  lastAllowanceDate: Date | null;
  /** The help beside the question whether the request was sent. */
  agreementNoSentComplementInfos: string | null = null;

  constructor(
    public isc: InvoiceStepContext,
    public treatmentCareAgreement: TreatmentCareAgreement,
    public treatmentCares: TreatmentCare[],
    public prescription: Prescription,
  ) {
    super();
    // The reaction to agreementSent rests on change events, so an agreement that can't raise them
    // is refused before the listener is added.
    if (!isObservableObject(treatmentCareAgreement))
      throw new ArgumentException("Le paramètre _tca doit être observable");
    if (!treatmentCares.length) throw new ArgumentException("_tcs ne peut être null ou vide");
    // Only agreementSent is followed. The handler itself changes SendDate and ResponseCode, and
    // those events are ignored here, so it doesn't set itself off again.
    addChangeListener(treatmentCareAgreement, ({ field }) => {
      if (field === "agreementSent") this.onSentChanged();
    });
    // Acts are matched by identity: treatmentCares must hold the very objects of the
    // prescription's treatments, as copies would match none and leave both dates null.
    const treatments = prescription.Treatments.filter(({ TreatmentCares }) =>
      TreatmentCares.some((care) => treatmentCares.includes(care)),
    );
    this.firstAllowanceDate = min(treatments, ({ CareBeginDate }) => CareBeginDate) ?? null;
    this.lastAllowanceDate = max(treatments, ({ CareEndDate }) => CareEndDate) ?? null;
    // The listener reacts to changes only, so the help for the initial state is computed here.
    this.refreshAgreementNoSentComplementInfos();
  }

  /** The host sends the code; one that is unknown changes nothing. */
  saveTreatmentAgreementAmoResponse(code: unknown): void {
    const response = Object.values(TreatmentCareAgreementResponse).find((known) => known === code);
    if (response !== undefined) this.treatmentCareAgreement.ResponseCode = response;
  }

  getTcs(): TreatmentCare[] {
    return this.treatmentCares;
  }

  getCounting(): number | null {
    // The largest Counting among the acts, not their sum: 5 and 10 give 10.
    return max(this.treatmentCares, ({ Counting }) => Counting) ?? null;
  }

  getCotationName(): string {
    return getEPCotationName(this.treatmentCares, this.prescription.Treatments);
  }

  getPopupMessage(): string {
    // Composed anew at each call, so it follows later changes of the prescription, whereas the two
    // allowance dates stay as the constructor found them.
    return describeRequest(this);
  }

  uiGetPopupMessage(): string {
    return this.getPopupMessage();
  }

  validateInputs(callback: (result: InputsValidationResult) => void): void {
    const validator = new engine.PrescriptionInputsValidator(this.isc, false);
    validator.validateTreatmentCareAgreement(this, this.prescription, callback);
  }

  refreshAgreementNoSentComplementInfos(this: TreatmentCareAgreementAsking): void {
    this.set("agreementNoSentComplementInfos", explainSending(this));
  }

  /** A request that wasn't sent has neither a date nor an answer. */
  private onSentChanged(): void {
    const agreement = this.treatmentCareAgreement;
    // Tests for falsiness: going back to the unanswered null clears the date and the answer just
    // as false does.
    if (!agreement.agreementSent) {
      setPropertyValue(agreement, "SendDate", null);
      setPropertyValue(agreement, "ResponseCode", TreatmentCareAgreementResponse.None);
    }
    // Needed for a yes as well, since the help has to disappear once the request is sent.
    this.refreshAgreementNoSentComplementInfos();
  }
}
