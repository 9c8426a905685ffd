/*
 * Checks the treatment-wide entries, then the two supplements, the BSx ratio rule and finally the
 * invoicing ratio. The entries are checked synchronously, while the later steps receive a callback
 * and may answer after the user has replied. A failure from the steps goes straight to the caller,
 * and only a success leads on to the invoicing ratio. Both paths end in the same reporting
 * callback. The treatment and the prescription are shared by all steps and carry the user's
 * earlier choices from one run to the next.
 */
import type { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { firstFailure, runSteps, success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";
import { InvoicingRatioValidator } from "../prescription/InvoicingRatioValidator.js";
import { IsolatedCareValidator } from "../prescription/IsolatedCareValidator.js";
import { validateActsInForce } from "./actsInForce.js";
import { validateCareBeginDate, validateCareEndDate } from "./careDates.js";
import { validateCareDuration } from "./careDuration.js";
import { validateCovidPositiveSupplement, validateEhpadSupplement } from "./covidSupplements.js";
import { validateCareBeginHp, validateCareLocation, validatePrescriptionType, validateZone } from "./execution.js";
import * as specialActs from "./specialActs.js";

/** Checks a treatment as a whole, before its rhythm and its acts. Its questions only run this check again. */
export class TreatmentInputsValidator extends InputsValidator {
  constructor(
    mode: PrescriptionValidationInputsMode,
    private readonly context: TreatmentEditingContext,
    allowPrescriptionInfos = false,
  ) {
    super(mode, allowPrescriptionInfos);
  }

  validate(
    treatment: Treatment,
    prescription: Prescription,
    careBeginHpMustBeSelected: boolean,
    callback: ValidateCallback,
  ): void {
    // The restart repeats the whole check with the same arguments and the same callback, so
    // entries corrected or choices stored on the records meanwhile are read afresh.
    this._initValidate(() => this.validate(treatment, prescription, careBeginHpMustBeSelected, callback));
    // Both ends of the run report through this wrapper, so the caller gets the result only after
    // it has passed through _keep.
    const report: ValidateCallback = (result) => callback(this._keep(result));
    runSteps(
      [
        (next) => next(this.validateEntries(treatment, prescription, careBeginHpMustBeSelected, next)),
        (next) => validateEhpadSupplement(this, treatment, prescription, next),
        (next) => validateCovidPositiveSupplement(this, treatment, prescription, next),
        (next) => next(specialActs.validateBSxRatioRule(this, treatment, prescription, next) ?? success()),
      ],
      // Not a step: what the caller goes on with at once must still see the choice that is cleared afterwards.
      (result) => (result.success ? this.validateInvoicingRatio(treatment, prescription, report) : report(result)),
    );
  }

  /** Whether the care must lie in the past. A visit is prepared on the portable reader before it takes place. */
  checkCareDate(prescription: Prescription): boolean {
    // Saving and invoicing-only validation return false whatever the SecureType. In the other
    // modes only SV_Visite returns false, so a care date in the future is refused for the rest.
    const isForLater = this._isForSaving() || this._isForInvoicingOnlyValidation();
    return !isForLater && prescription.SecureType !== SecureType.SV_Visite;
  }

  /**
   * Returns the first failure among the entries, completed with the prescription's details. The
   * callback goes to the heavy dressing association check alone; the other checks answer through
   * their return value.
   */
  private validateEntries(
    treatment: Treatment,
    prescription: Prescription,
    careBeginHpMustBeSelected: boolean,
    callback: ValidateCallback,
  ): InputsValidationResult {
    const mustBePast = this.checkCareDate(prescription);
    const isolatedCare = new IsolatedCareValidator(this._inputsValidationMode, this.context, false);
    // The order decides which message the user sees first when several entries are wrong. The
    // begin date comes before the end date because validateCareEndDate compares with
    // CareBeginDate, which by then is filled in unless the duration is counted in sessions.
    const result = firstFailure(
      () => validateCareBeginHp(treatment, prescription, careBeginHpMustBeSelected),
      () => validateZone(treatment),
      () => validateCareBeginDate(treatment, prescription, mustBePast),
      () => validateCareDuration(treatment, this.context),
      () => validateCareEndDate(treatment, mustBePast),
      () => validateActsInForce(treatment),
      () => validateCareLocation(treatment),
      () => isolatedCare.validateTreatmentIsolatedCare(treatment, prescription),
      () => specialActs.validateBSxRule(treatment, prescription),
      () => validatePrescriptionType(treatment, prescription),
      () => specialActs.validatePansementsLourdsAnalgesieAssociation(this, treatment, prescription, callback),
      () => specialActs.validateIpaRules(treatment, prescription),
    );
    return this._completeInvalidMessageWithPrescriptionInfos(result, prescription, treatment);
  }

  /**
   * Reached only when the steps have succeeded, so a run that fails earlier leaves BsxRatioForcing
   * as it was. The flag is reset as soon as the call below returns: a callback that runs within
   * that call still reads the user's choice, one that runs later reads false.
   */
  private validateInvoicingRatio(treatment: Treatment, prescription: Prescription, callback: ValidateCallback): void {
    const validator = new InvoicingRatioValidator(this._inputsValidationMode, this._allowPrescriptionInfos);
    validator.validateTreatmentInvoicingRatio(treatment, prescription, callback);
    // Saving packages that are never invoiced is a choice for this run only: the next one asks again.
    prescription.BsxRatioForcing = false;
  }
}
