/*
 * Runs one care act through an ordered chain of steps and hands the outcome to a callback. Plain
 * entry checks come first, then the NGAP consistency, then the forcing steps, and last the checks
 * on visits, ALD and NGAP use. The steps share one EnteredCare, built at the start of the run from
 * the act, its treatment, its prescription and the reference tables. A step that stores an answer
 * on the records and restarts leaves its own run without a result, so the next run starts over
 * from the entry checks.
 */
import type { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { required } from "../../../foundation/objects/required.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  type Finding,
  firstFailure,
  runSteps,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import { RiskTypeDatasValidator } from "../RiskTypeDatasValidator.js";
import { checkAld } from "./checkAld.js";
import type { EnteredCare } from "./EnteredCare.js";
import * as entry from "./entryChecks.js";
import * as fee from "./feeChecks.js";
import * as forcings from "./forcings.js";

/** From the fourth on they rely on the NGAP act, and from the fifth on on its code. */
const entryChecks: readonly ((checked: EnteredCare, callback: ValidateCallback) => Finding)[] = [
  entry.validateBDK,
  entry.validateHour,
  entry.validateSelectedNgap,
  entry.validateAllowanceCode,
  entry.validateCoefficient,
  entry.validateFixedIncrease,
  fee.normalizeInvoicingRatio,
  fee.validateInvoicingRatioCompatibility,
  fee.validateExcessAmount,
  fee.validateQualifierCode,
];

/** Checks one care act. */
export class TreatmentCareInputsValidator extends RiskTypeDatasValidator {
  readonly treatmentEditingContext: TreatmentEditingContext | null;

  /** A wizard's context brings its own reference tables. */
  constructor(
    modeOrContext: PrescriptionValidationInputsMode | InvoiceStepContext,
    tables: TreatmentEditingContext | null = null,
    allowPrescriptionInfos = false,
  ) {
    super(modeOrContext, allowPrescriptionInfos);
    // A mode is a number, so its type tells it from a context. Tables passed along with a context
    // are ignored, and a mode without tables leaves null here, while validate needs the tables
    // before its first step.
    this.treatmentEditingContext = typeof modeOrContext === "number" ? tables : modeOrContext.treatmentEditingContext;
  }

  /** An answer or a forcing that changes the act calls `restart`, and this run then answers no more. */
  validate(
    care: TreatmentCare,
    treatment: Treatment,
    prescription: Prescription,
    restart: (() => void) | null,
    callback: ValidateCallback,
  ): void {
    this._initValidate(restart);
    const context = required<TreatmentCareInputsValidator, "treatmentEditingContext">(this, "treatmentEditingContext");
    // The reading date is taken once, so the NGAP consistency, the act's text and the age control
    // look at the same date.
    const checked: EnteredCare = { care, treatment, prescription, context, date: treatment.getCareReadingDate(care) };
    // Steps that return their result are wrapped in `next(...)`. The forcing steps get `next`
    // itself, because their answer may come later from the user, or not at all after a restart.
    runSteps(
      [
        (next) => next(this.validateEntries(checked, next)),
        (next) => next(this.validateNgap(checked)),
        (next) => forcings.checkCoefficientForcing(this, checked, next),
        (next) => forcings.checkAllowanceForcing(this, checked, next),
        (next) => forcings.validateIfdCode(this, checked, next),
        (next) => next(this.validateUse(checked, next)),
      ],
      (result) => {
        // Only a successful run drops the agreement, and it clears the object and its id together
        // so that they can't disagree. A refused act keeps both.
        if (result.success && !care.AgreementRequired) {
          care.TreatmentCareAgreement = null;
          care.TreatmentCareAgreementId = null;
        }
        callback(this._keep(result));
      },
    );
  }

  private validateEntries(checked: EnteredCare, callback: ValidateCallback): InputsValidationResult {
    // Wrapping each check in a function leaves it to firstFailure when to run it. The order
    // counts: normalizeInvoicingRatio may rewrite the ratio that the next check reads.
    const result = firstFailure(...entryChecks.map((check) => () => check(checked, callback)));
    return this.withNote(result, checked);
  }

  private validateNgap(checked: EnteredCare): InputsValidationResult {
    const result = checked.care.validateNgapConsistency(checked.context, checked.date);
    // Entry refusals get the prescription details in every mode, this one only when saving.
    return this._isForSaving() ? this.withNote(result, checked) : result;
  }

  /**
   * The two counts come before the checks that may open a question, so that nobody is asked about
   * an act whose counts are refused.
   */
  private validateUse(checked: EnteredCare, callback: ValidateCallback): InputsValidationResult {
    return firstFailure(
      () => entry.validateExtraVisitCount(checked),
      () => entry.validateCounting(checked),
      () => checkAld(this, checked, callback),
      () => forcings.checkNgapUtilizationAuthorized(this, checked, callback),
    );
  }

  private withNote(result: InputsValidationResult, { prescription, treatment, care }: EnteredCare) {
    return this._completeInvalidMessageWithPrescriptionInfos(result, prescription, treatment, care);
  }
}
