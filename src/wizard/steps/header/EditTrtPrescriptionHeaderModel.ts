import type { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { showCatchedReasonAsException } from "../../../foundation/exceptions/showCatchedReasonAsException.js";
import { toMessageBoxInfo } from "../../../foundation/exceptions/toMessageBoxInfo.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { runSteps } from "../../../services/popups/inputsValidation.js";
import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { globals } from "../../../shared.js";
import { isOutsideSesamVitale } from "../../validation/isOutsideSesamVitale.js";
import { ChangingPrescriptionTypeConsistencyValidator } from "../../validation/prescription/ChangingPrescriptionTypeConsistencyValidator.js";
import type { PrescriptionInputsValidator } from "../../validation/prescription/PrescriptionInputsValidator.js";
import { PrescriptionStepEditModelBase } from "../models/PrescriptionStepEditModelBase.js";
import * as adriArea from "./adriArea.js";
import * as adriCall from "./adriCall.js";

export type HeaderAnswers = ReturnType<typeof headerOf>;

/** The answers from which the prescription derives other data. */
const headerOf = ({ IsolatedCare, PrescriptionDate, TreatmentToRenew, Prescriber, PreventionFlag }: Prescription) => ({
  IsolatedCare,
  PrescriptionDate,
  TreatmentToRenew,
  Prescriber,
  PreventionFlag,
});

/** The head of a prescription: its type, date and prescriber. Screens write them on the prescription itself. */
export class EditTrtPrescriptionHeaderModel extends WithOperations(PrescriptionStepEditModelBase, adriCall, adriArea) {
  /** As of the last successful validation, so that nothing is derived or asked twice. */
  _previous = this.context.headerBeforeLeaving ?? headerOf(this.prescription);
  /** What a refused change of type goes back to. */
  previousType: ePrescriptionType = this.prescription.Type;
  isIsolatedCareRadioDisabled = false;
  prescriberTypeDescription = "";

  constructor(context: InvoiceStepContext, prescription: Prescription) {
    super(context, prescription);
    if (globals.KelmConfig.isInHtml) this.refreshPrescriptionLabelsAndIsolatedCareRadioButonsState();
  }

  refreshPrescriptionLabelsAndIsolatedCareRadioButonsState(): void {
    this.setPrescriberLabel();
    this.manageSingleCareRadioButtons();
  }

  /** A remote consultation is always an isolated act, but not the only one. */
  manageSingleCareRadioButtons(this: EditTrtPrescriptionHeaderModel): void {
    const isRemote = this.prescription.isRemoteInspection();
    this.set("isIsolatedCareRadioDisabled", isRemote);
    if (isRemote) this.set("prescription.IsolatedCare", true);
  }

  setPrescriberLabel(this: EditTrtPrescriptionHeaderModel): void {
    const usual = this.isHadSecureType() ? "Nom de l'HAD / SSIAD" : "Prescripteur";
    const label = this.prescription.isRemoteInspection() ? "Prescripteur télé-consultant" : usual;
    this.set("prescriberTypeDescription", label);
  }

  uiOnPrescriptionTypeChange(): void {
    this.checkType()
      .then((result) => {
        if (!result.success) return;
        this.refreshPrescriptionLabelsAndIsolatedCareRadioButonsState();
        this.previousType = this.prescription.Type;
      })
      .catch(showCatchedReasonAsException);
  }

  /** The missing answer would keep the user from the tab of the secure type, which is then to be changed. */
  override isSavingInputsWithoutValidationAllowed(): boolean {
    return this.lacksMandatoryADRiAnswer();
  }

  /** What a validation asks about a change stays due. */
  override saveInputsWithoutValidation(onSaved: (success: boolean) => void): void {
    this.context.headerBeforeLeaving = this._previous;
    this.deriveFromChanges();
    onSaved(true);
  }

  override _validatePrescriptionStepInputs(validator: PrescriptionInputsValidator, callback: ValidateCallback): void {
    if (!this.context.isPrescriptionEditing()) {
      callback(new ModelInputsValidationResult(true));
      return;
    }
    const { prescription } = this;
    const { PrescriptionDate, Prescriber } = this._previous;
    const isOutside = isOutsideSesamVitale(prescription);
    runSteps(
      [
        (report) => validator.validatePrescriptionHeader(prescription, PrescriptionDate, Prescriber, report, isOutside),
        (report) => this.validateType(report),
        (report) => this._validateADRiCall((isValid) => report(new ModelInputsValidationResult(isValid))),
      ],
      (result) => {
        if (result.success) {
          this.deriveFromChanges();
          this._previous = headerOf(prescription);
          this.previousType = prescription.Type;
          this.context.headerBeforeLeaving = null;
        }
        callback(result);
      },
    );
  }

  private validateType(report: ValidateCallback): void {
    this.checkType().then(
      (result) => {
        // A refusal has put the former type back, which undoing the failed validation must not reverse.
        if (this._savedPrescriptionPropertyValues) this._savedPrescriptionPropertyValues.Type = this.prescription.Type;
        report(result);
      },
      (error) => report(new InputsValidationResult(toMessageBoxInfo(error))),
    );
  }

  private checkType(): Promise<InputsValidationResult> {
    const { prescription, previousType } = this;
    return new ChangingPrescriptionTypeConsistencyValidator().validate({ prescription, previousType });
  }

  private deriveFromChanges(): void {
    const { prescription, _previous: previous } = this;
    // Such acts are always a series, or their entry would apply the rules of a single appointment.
    if (isOutsideSesamVitale(prescription)) prescription.IsolatedCare = false;
    prescription.initWithIsolatedCare(previous.IsolatedCare);
    prescription.initWithPrescriptionDate(previous.PrescriptionDate);
    prescription.initWithTreatmentToRenew(previous.TreatmentToRenew);
    prescription.initWithPrescriber(previous.Prescriber);
    prescription.initWithPreventionFlag(previous.PreventionFlag);
  }
}
