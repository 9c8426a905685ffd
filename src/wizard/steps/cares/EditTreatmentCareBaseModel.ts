/*
 * Holds one act together with the treatment and prescription it belongs to, and gives subclasses
 * the date at which the act's rules are read. That date comes from the treatment, so what an act
 * allows can differ between two treatments. Validation is handed to a validator that either
 * reports a result or starts the whole check again.
 */
import type { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { TreatmentCareInputsValidator } from "../../validation/careActs/TreatmentCareInputsValidator.js";
import { TreatmentCareJPCModel } from "./TreatmentCareJPCModel.js";

/** The editing of one act: a new one, or when `Editing` the copy of an existing one. */
export class EditTreatmentCareBaseModel<Care extends TreatmentCare = TreatmentCare> extends TreatmentCareJPCModel {
  constructor(
    context: InvoiceStepContext,
    public treatment: Treatment,
    prescription: Prescription,
    public treatmentCare: Care,
    mode: PageControllerMode,
  ) {
    // `treatment` and `treatmentCare` are only assigned once this call returns, so a base
    // constructor that reached `readingDate` would find neither.
    super(context, prescription);
    // Changes are relayed from the act just below, so a plain object is refused here.
    if (!isObservableObject(treatmentCare)) throw new ArgumentException("_treatmentCare n'est pas Observable");
    this.mode = mode;
    this.relayChanges("treatmentCare", treatmentCare);
  }

  protected get readingDate(): Date {
    return this.treatment.getCareReadingDate(this.treatmentCare);
  }

  /** Quantity, code and coefficient follow from the act, unless its rule leaves a choice. */
  isCotationControlsVisible(): boolean {
    return this.isCndaOn() || this.hasManyAllowanceCode();
  }

  hasManyAllowanceCode(): boolean {
    // An act without `ngap` skips the whole chain and gives false: no rule, so no choice of codes.
    return this.treatmentCare.ngap?.getProperRule(this.readingDate).isManyAllowanceCodes() ?? false;
  }

  override validateInputs(onValidated: (result: InputsValidationResult) => void): void {
    const validator = new TreatmentCareInputsValidator(this.context);
    // The restart goes through `this`, so an override in a subclass runs again from its first
    // check, with the same `onValidated`.
    const restart = () => this.validateInputs(onValidated);
    validator.validate(this.treatmentCare, this.treatment, this.prescription, restart, onValidated);
  }

  protected isCndaOn(): boolean {
    return isCndaMode();
  }
}
