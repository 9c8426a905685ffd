import { InvoiceStepModeHelper } from "../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionValidationInputsMode as Mode } from "../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { ArgumentException } from "../../foundation/exceptions/ArgumentException.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { joinParagraphs } from "../../foundation/texts/lines.js";
import { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { SavableMedicalObject } from "../../records/core/SavableMedicalObject.js";
import type { TreatmentCare } from "../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../records/prescriptions/treatments/Treatment.js";
import type { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { failure, silentFailure, success } from "../../services/popups/inputsValidation.js";

/** What a message is about, for the note below it. */
type Subject = [
  prescription?: Prescription | null,
  treatment?: Treatment | null,
  cares?: TreatmentCare | readonly TreatmentCare[] | null,
];

/**
 * The base of every validator. A check that needs a decision fails with a question; the answer is noted on the
 * record, and the operation under way runs again from its start and reports to the same callback.
 *
 * The members that begin with "_" are for validators and their checks.
 */
export class InputsValidator {
  readonly _inputsValidationMode: Mode;
  /** The result of the last check. */
  _inputsValidationResult: InputsValidationResult = success();
  /** Runs the operation under way again, with the same arguments. */
  _validateFunctionToRestart: (() => void) | null = null;

  constructor(
    modeOrContext: Mode | InvoiceStepContext,
    readonly _allowPrescriptionInfos = false,
  ) {
    this._inputsValidationMode = modeOf(modeOrContext);
  }

  /** Whether messages get the note that names the prescription. */
  getAllowPrescriptionInfos(): boolean {
    return this._allowPrescriptionInfos;
  }

  _isForSaving(): boolean {
    return this._inputsValidationMode === Mode.forSaving;
  }

  _isForInvoicing(): boolean {
    return this._inputsValidationMode === Mode.forInvoicing;
  }

  _isForInvoicingOnlyValidation(): boolean {
    return this._inputsValidationMode === Mode.forInvoicingOnlyValidation;
  }

  _isForSilentInvoicing(): boolean {
    return this._inputsValidationMode === Mode.forSilentInvoicing;
  }

  /** What a prescription may lack while it is only saved is required from here on. */
  _isAtLeastForInvoicing(): boolean {
    return invoicingModes.includes(this._inputsValidationMode);
  }

  _isAtLeastForInvoicingAfterPrescriptionCorrection(): boolean {
    return this._isForInvoicing() || this._isForSilentInvoicing();
  }

  _isEditingValidation(): boolean {
    return this._inputsValidationMode === Mode.editingValidation;
  }

  _getSuccessValidationResult(): InputsValidationResult {
    return success();
  }

  _getFailedValidationResult(): InputsValidationResult {
    return silentFailure();
  }

  /** Who cancels an invoicing is told that it has stopped; a screen simply stays. */
  _getCancelValidationResult(mode: Mode = this._inputsValidationMode): InputsValidationResult {
    if (mode === Mode.forSaving || mode === Mode.stepValidation) return silentFailure();
    if (invoicingModes.includes(mode)) {
      return failure("", "L'opération a été annulée par l'utilisateur.", "Opération annulée");
    }
    const { message } = new InvalidEnumException("KelmEnums.PrescriptionValidationInputsMode", mode);
    return failure("", message, "InvalidEnumException");
  }

  /** An entry operation gives the way to run it again; a check gives none, which keeps it. */
  _initValidate(restart?: (() => void) | null): void {
    if (restart) this._validateFunctionToRestart = restart;
    this._inputsValidationResult = success();
  }

  /** The record is the one that the answer has changed. */
  _restartValidate(record?: SavableMedicalObject | null): void {
    if (!this._validateFunctionToRestart) throw new InvalidOperationException("Aucune validation à relancer.");
    if (record) record.medicalObjectUpdatedForSavingToServer = true;
    this._validateFunctionToRestart();
  }

  /** An answer that notes these values on the prescription and validates again. */
  _goOnWith(prescription: Prescription, values: Partial<Prescription>): () => void {
    return () => this._restartValidate(Object.assign(prescription, values));
  }

  /** Makes a result the current one. */
  _keep(result: InputsValidationResult): InputsValidationResult {
    this._inputsValidationResult = result;
    return result;
  }

  _addPrescriptionInfos(message: string | null | undefined, ...[prescription, treatment, cares]: Subject): string {
    const note = this._allowPrescriptionInfos && prescription?.getValidatorComplementaryMessageInfos(treatment, cares);
    return joinParagraphs(message, note);
  }

  /** Adds the note to the box of a failure, in place, and gives the same result back. */
  _completeInvalidMessageWithPrescriptionInfos(
    result: InputsValidationResult,
    ...subject: Subject
  ): InputsValidationResult {
    const box = result.invalidMsgBoxInfo;
    if (!result.success && box) box.message = this._addPrescriptionInfos(box.message, ...subject);
    return result;
  }
}

const invoicingModes: readonly Mode[] = [Mode.forInvoicing, Mode.forSilentInvoicing, Mode.forInvoicingOnlyValidation];

function modeOf(modeOrContext: Mode | InvoiceStepContext): Mode {
  if (typeof modeOrContext === "number") return modeOrContext;
  if (modeOrContext instanceof InvoiceStepContext) {
    return InvoiceStepModeHelper.toPrescriptionValidationInputsMode(modeOrContext.invoiceStepMode);
  }
  throw new ArgumentException("arg0 n'est ni du type KelmEnums.PrescriptionValidationInputsMode ni InvoiceStepContext");
}
