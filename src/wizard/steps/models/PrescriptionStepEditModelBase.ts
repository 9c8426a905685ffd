import { AbstractMethodException } from "../../../foundation/exceptions/AbstractMethodException.js";
import { memberNames } from "../../../foundation/objects/members.js";
import { copyProperties } from "../../../foundation/objects/Objects.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { notifyChange } from "../../../platform/changes.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { globals } from "../../../shared.js";
import { PrescriptionInputsValidator } from "../../validation/prescription/PrescriptionInputsValidator.js";
import { PrescriptionJPCModelBase } from "./PrescriptionJPCModelBase.js";

type OnValidate = (result: InputsValidationResult) => void;
type ValidateMethod = (this: PrescriptionInputsValidator, prescription: Prescription, onValidate: OnValidate) => void;

/** A step that the prescription's validator checks. A failure undoes what the check wrote, not what the user entered. */
export class PrescriptionStepEditModelBase extends PrescriptionJPCModelBase {
  /** Shallow: what a check changes inside a child stays changed. */
  _savedPrescriptionPropertyValues: Record<string, unknown> | null = null;

  /** A model that overrides `_validatePrescriptionStepInputs` needs no method. */
  constructor(
    context: InvoiceStepContext,
    prescription: Prescription,
    private readonly _validateMethod?: ValidateMethod | null,
  ) {
    super(context, prescription);
  }

  override validateInputs(onValidate: OnValidate): void {
    this._savedPrescriptionPropertyValues = {};
    copyProperties(this.prescription, this._savedPrescriptionPropertyValues);
    let hasAsked = false;
    this._validatePrescriptionStepInputs(new PrescriptionInputsValidator(this.context, false), (result) => {
      const isQuestion = result.invalidMsgBoxInfo?.dialogResultCallback != null;
      if (result.success) this._savedPrescriptionPropertyValues = null;
      // Answers are noted on the prescription: undone by the next question, two questions would alternate for ever.
      else if (!(isQuestion && hasAsked)) this.restorePrescription();
      hasAsked ||= isQuestion;
      onValidate(result);
    });
  }

  _validatePrescriptionStepInputs(validator: PrescriptionInputsValidator, onValidate: OnValidate): void {
    if (!this._validateMethod) throw new AbstractMethodException(this, "_validatePrescriptionStepInputs");
    this._validateMethod.call(validator, this.prescription, onValidate);
  }

  private restorePrescription(): void {
    const { prescription, _savedPrescriptionPropertyValues: saved } = this;
    if (!saved) return;
    const changed = memberNames(prescription).filter((name) => {
      const value: unknown = Reflect.get(prescription, name);
      return typeof value !== "function" && value !== saved[name];
    });
    // An accessor comes back with the field behind it; its setter could change more.
    for (const name of changed) if (Object.hasOwn(prescription, name)) Reflect.set(prescription, name, saved[name]);
    if (!globals.KelmConfig.isInHtml) return;
    for (const name of changed) if (!name.startsWith("_")) notifyChange(prescription, name);
  }
}
