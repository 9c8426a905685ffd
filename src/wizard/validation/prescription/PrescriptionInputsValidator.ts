/*
 * Puts the checks of a prescription in order and reports their result through a callback. A
 * private start method guards the run, remembers how to repeat it and passes results through the
 * base class before they reach the caller. validatePrescription chains all the checks for saving
 * or invoicing, whereas the step methods run one check for one screen. Checks return a finding or
 * null, or report for themselves when they have to ask the user or wait. The mode, the optional
 * wizard context and the tables of acts are fixed at construction.
 */
import {
  type PrescriptionValidationInputsMode,
  PrescriptionValidationInputsModeHelper,
} from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { NullReferenceException } from "../../../foundation/exceptions/NullReferenceException.js";
import { toMessageBoxInfo } from "../../../foundation/exceptions/toMessageBoxInfo.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { TreatmentCareAgreementAsking } from "../../../invoicing/contexts/wizardRun/TreatmentCareAgreementAsking.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { TreatmentIntervalConfig } from "../../../records/prescriptions/treatments/TreatmentIntervalConfig.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  type Check,
  runSteps,
  type Step,
  success,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import { InputsValidator } from "../InputsValidator.js";
import { isOutsideSesamVitale } from "../isOutsideSesamVitale.js";
import { validateNgapRules } from "../ngap/validateNgapRules.js";
import { checkActsAgainstRisk, describeActsAgainstRisk } from "./checks/actsAgainstRisk.js";
import { checkAgreement, checkAllAgreements } from "./checks/agreements.js";
import { askForAllSmgActs, askForZeroSmgAmount, checkSmg } from "./checks/freeCare.js";
import { askForSncfPrescriber, checkHeader, requireSncfAnswer } from "./checks/header.js";
import { checkAmcSupport, checkAmoSupport, checkThirdPaying } from "./checks/insurance.js";
import { checkPatient, needVitaleTodayRead } from "./checks/patient.js";
import { askForEhpadSupplement } from "./checks/renewal.js";
import {
  checkCareType,
  checkMaternity,
  checkPrivacyAccident,
  checkRisk,
  checkRiskType,
  checkWorkAccident,
} from "./checks/risk.js";
import { checkSecureType, setBasicInformations, svMobileDeactivatedMessage } from "./checks/secureType.js";
import { checkKinePlanning, checkTreatmentStep } from "./checks/treatmentStep.js";
import { checkAllTreatments, checkCare, checkIntervals } from "./checks/treatments.js";
import { InvoicingRatioValidator } from "./InvoicingRatioValidator.js";
import { IsolatedCareValidator } from "./IsolatedCareValidator.js";

type Mode = PrescriptionValidationInputsMode;

/**
 * Decides whether a prescription, or what one step of the wizard edits of it, may go on. This file holds the entry
 * points and the order of the checks, which decides the message that the user sees; the checks are in `checks`.
 *
 * One instance serves one validation: an answer runs the entry point again that was called last.
 */
export class PrescriptionInputsValidator extends InputsValidator {
  /**
   * These three aliases let callers use helpers from the checks through the class, without
   * importing from that folder.
   */
  static readonly SV_MOBILE_CNDA_DEACTIVATED_MESSAGE = svMobileDeactivatedMessage;
  static readonly needVitaleTodayRead = needVitaleTodayRead;
  static readonly buildRiskIncompatibilityWithAllowanceDiverseMessageBoxInfo = describeActsAgainstRisk;

  readonly _invoiceStepContext: InvoiceStepContext | null;
  /** Null at the first steps, while the tables of acts aren't loaded. */
  private readonly tables: TreatmentEditingContext | null;

  /** A wizard's context brings its own tables. */
  constructor(
    modeOrContext: Mode | InvoiceStepContext,
    allowPrescriptionInfos: boolean,
    tables: TreatmentEditingContext | null = null,
  ) {
    super(modeOrContext, allowPrescriptionInfos);
    // An enum mode is a number at run time, so typeof is enough to tell it from a context object.
    this._invoiceStepContext = typeof modeOrContext === "number" ? null : modeOrContext;
    // The tables of the context win over the argument, which counts only without a context or
    // while the context has none.
    this.tables = this._invoiceStepContext?.treatmentEditingContext ?? tables;
  }

  /**
   * Checks that look up acts fetch the tables here, so a missing table shows up as a clear
   * exception. Steps that don't need them, such as the secure type, can run before they are
   * loaded.
   */
  _getTreatmentEditingContext(): TreatmentEditingContext {
    if (!this.tables) throw new NullReferenceException("Les données de saisie des traitements ne sont pas chargées.");
    return this.tables;
  }

  // The whole prescription, before it is saved.

  validatePrescription(prescription: Prescription, callback: ValidateCallback): void {
    const mode = this._inputsValidationMode;
    // The whole prescription can only be judged for saving or for invoicing. Another mode, such as
    // stepValidation, throws before the run starts, so the callback is never called.
    if (!this._isForSaving() && !PrescriptionValidationInputsModeHelper.isForInvoicingLike(mode)) {
      throw new InvalidEnumException("KelmEnums.PrescriptionValidationInputsMode", mode);
    }
    // Run in this order, with the first step that doesn't pass giving the outcome: a missing
    // patient is reported before a clash between acts. Steps that may ask a question get report
    // twice over, once for the question they return and once, as an argument, for what follows the
    // answer. A caller must therefore expect more than one call of its callback.
    const steps: Step[] = [
      (report) => this.validatePrescriptionPrincipalsElements(prescription, report),
      (report) => checkAllTreatments(this, prescription, report),
      (report) => report(askForAllSmgActs(this, prescription, report)),
      (report) => report(askForZeroSmgAmount(this, prescription, report)),
      (report) => report(this.checkIsolatedCare(prescription)),
      (report) => this.checkNgapRules(prescription, report),
      (report) => askForEhpadSupplement(this, prescription, report),
      (report) => this.checkInvoicingRatio(prescription, report),
      (report) => report(checkAllAgreements(this, prescription)),
    ];
    // Only this outer call goes through start, so an answer given deep inside a step repeats the
    // whole chain and not just that step.
    this.start(prescription, callback, (report) => runSteps(steps, report));
  }

  /** No insurer pays for home-care services (HAD, SSIAD) or outside the nomenclature, so nobody was asked about one. */
  validatePrescriptionPrincipalsElements(prescription: Prescription, callback: ValidateCallback): void {
    // Outside the insured path the run ends after the base checks; the support, third-party
    // payment and risk against acts are skipped.
    if (isOutsideSesamVitale(prescription)) this.validatePrescriptionBase(prescription, callback, true);
    else this.validatePrescriptionNormal(prescription, callback);
  }

  /**
   * The part that both paths share. The flag reaches the header and the risk, which ask for less
   * when it is set. The methods of this group don't call start: they neither test for a missing
   * prescription nor register a repeat, and leave both to the entry point around them.
   */
  validatePrescriptionBase(prescription: Prescription, callback: ValidateCallback, modeHadSsiad: boolean): void {
    runSteps(
      [
        (report) => report(checkSecureType(this, prescription, report)),
        (report) => checkPatient(this, prescription, report),
        (report) => report(checkHeader(this, prescription, { modeHadSsiad }, report)),
        (report) => report(askForSncfPrescriber(this, prescription, this._inputsValidationMode, report)),
        (report) => report(checkRisk(this, prescription, modeHadSsiad)),
        (report) => report(checkWorkAccident(this, prescription)),
        (report) => report(checkSmg(this, prescription)),
      ],
      callback,
    );
  }

  /**
   * Runs the whole base chain as its first step, so its problems come before those of the
   * insurers. Third-party payment follows the two supports because it depends on them: AMC payment
   * without AMC data, for example, is refused.
   */
  validatePrescriptionNormal(prescription: Prescription, callback: ValidateCallback): void {
    runSteps(
      [
        (report) => this.validatePrescriptionBase(prescription, report, false),
        (report) => report(checkAmoSupport(this, prescription)),
        (report) => report(checkAmcSupport(this, prescription)),
        (report) => report(checkThirdPaying(this, prescription)),
        (report) => this.validateRiskTypeCompatibilityWithAllowanceDiverse(prescription, report),
      ],
      callback,
    );
  }

  /**
   * A conflict is shown as an alert, and the callback waits for the answer: going on gives
   * success, correcting ends without a message.
   */
  validateRiskTypeCompatibilityWithAllowanceDiverse(prescription: Prescription, callback: ValidateCallback): void {
    checkActsAgainstRisk(this, prescription, callback);
  }

  setBasicInformationsToPrescription(prescription: Prescription): void {
    setBasicInformations(prescription);
  }

  // The steps of the wizard.

  validateSecureType(prescription: Prescription, callback: ValidateCallback): void {
    // The check gets the caller's own callback for what it reports after an answer, while the
    // finding it returns goes through start as usual.
    this.startCheck(prescription, callback, () => checkSecureType(this, prescription, callback));
  }

  /**
   * Uses start rather than startCheck because the check reports for itself: a card that is no
   * longer at hand raises a question first.
   */
  validatePatient(prescription: Prescription, callback: ValidateCallback, isThirdPayingSettled = true): void {
    this.start(prescription, callback, (report) => checkPatient(this, prescription, report, isThirdPayingSettled));
  }

  /** The previous values are those before the user's correction. The flag is for HAD/SSIAD and for HN. */
  validatePrescriptionHeader(
    prescription: Prescription,
    previousDate: Date | null | undefined,
    previousPrescriber: Prescriber | null | undefined,
    callback: ValidateCallback,
    modeHadSsiad = false,
  ): void {
    // With the earlier values the check can tell that a request for an agreement no longer fits,
    // for instance when the date went from 28/02 to 01/03. The full run passes no earlier values,
    // so it has nothing to compare.
    const options = { modeHadSsiad, previousDate, previousPrescriber };
    this.startCheck(prescription, callback, () => checkHeader(this, prescription, options, callback));
  }

  validateAmoSupport(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => checkAmoSupport(this, prescription));
  }

  validateAmcSupport(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => checkAmcSupport(this, prescription));
  }

  /**
   * The caller names the mode that applies to cancelling, whereas the full run hands over its own
   * mode.
   */
  validateSncfPrescriber(prescription: Prescription, cancelMode: Mode, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => askForSncfPrescriber(this, prescription, cancelMode, callback));
  }

  /**
   * Asks nothing itself: it fails with "Réponse requise" as long as the screen's question has no
   * answer.
   */
  validateSncfPrescriberAsk(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => requireSncfAnswer(prescription));
  }

  validateAmoSupportedCareType(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => checkCareType(this, prescription));
  }

  /** Leaves out the work accident and the free care, whose steps are still to come. The flag is for HAD/SSIAD and for HN. */
  validateRisk(prescription: Prescription, callback: ValidateCallback, modeHadSsiad = false): void {
    this.startCheck(prescription, callback, () => checkRisk(this, prescription, modeHadSsiad));
  }

  validateRiskType(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => checkRiskType(this, prescription));
  }

  validatePrivacyAccident(prescription: Prescription, callback: ValidateCallback, modeHadSsiad = false): void {
    this.startCheck(prescription, callback, () => checkPrivacyAccident(this, prescription, modeHadSsiad));
  }

  validateMaternity(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => checkMaternity(this, prescription));
  }

  validateWorkAccident(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => checkWorkAccident(this, prescription));
  }

  validateSmg(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => checkSmg(this, prescription));
  }

  validateThirdPaying(prescription: Prescription, callback: ValidateCallback): void {
    this.startCheck(prescription, callback, () => checkThirdPaying(this, prescription));
  }

  /** Either way of adding acts will do. */
  validateAllowanceAddingMode(prescription: Prescription, callback: ValidateCallback): void {
    // The check is success itself, so this always passes, yet a missing prescription still throws
    // as in the other steps.
    this.startCheck(prescription, callback, success);
  }

  validateTreatmentCareAgreement(
    request: TreatmentCareAgreementAsking | TreatmentCareAgreement,
    prescription: Prescription,
    callback: ValidateCallback,
  ): void {
    // Accepts the wizard's request form or a stored agreement, and the same check handles both.
    this.startCheck(prescription, callback, () => checkAgreement(this, request, prescription));
  }

  validateTreatmentCare(
    care: TreatmentCare,
    treatment: Treatment,
    prescription: Prescription,
    callback: ValidateCallback,
  ): void {
    this.start(prescription, callback, (report) => checkCare(this, care, treatment, prescription, report));
  }

  validateTreatmentIntervals(treatment: Treatment, prescription: Prescription, callback: ValidateCallback): void {
    this.start(prescription, callback, (report) => checkIntervals(this, treatment, prescription, report));
  }

  validateTreatment(
    treatment: Treatment,
    stored: Treatment | null | undefined,
    prescription: Prescription,
    config: TreatmentIntervalConfig,
    callback: ValidateCallback,
  ): void {
    // The edited treatment, its stored version and the interval settings travel together as one
    // argument.
    this.start(prescription, callback, (report) =>
      checkTreatmentStep(this, { treatment, stored, config }, prescription, report),
    );
  }

  /**
   * Works without a callback and outside start: a finding about the planning replaces the result
   * passed in, and without one that result comes back unchanged.
   */
  validateInputKineRepeatedRdvs(
    treatment: Treatment,
    config: TreatmentIntervalConfig,
    result: InputsValidationResult,
  ): InputsValidationResult {
    return checkKinePlanning(treatment, config) ?? result;
  }

  /**
   * The common way into a run. The null check comes first, so a missing prescription is an
   * exception for the caller and never a message for the user.
   */
  private start(prescription: Prescription | null | undefined, callback: ValidateCallback, step: Step): void {
    if (!prescription) throw new ArgumentNullException("_prescription");
    // Registered before the step runs, because the step may raise a question whose answer needs
    // the repeat. The closure keeps the same prescription object, so changes made by an answer are
    // seen the second time.
    this._initValidate(() => this.start(prescription, callback, step));
    // Each result that a step reports passes through _keep on its way to the caller.
    step((result) => callback(this._keep(result)));
  }

  private startCheck(prescription: Prescription, callback: ValidateCallback, check: Check): void {
    // A check returns null when it has nothing to object to; that becomes a success here, so the
    // callback gets a result in either case.
    this.start(prescription, callback, (report) => report(check() ?? success()));
  }

  private checkIsolatedCare(prescription: Prescription): InputsValidationResult {
    // Throws if the tables aren't loaded, so this step only works once the acts can be looked up.
    const validator = new IsolatedCareValidator(this._inputsValidationMode, this._getTreatmentEditingContext());
    return validator.validatePrescriptionIsolatedCare(prescription);
  }

  private checkNgapRules(prescription: Prescription, report: ValidateCallback): void {
    // The rules are asynchronous, so from this step on the callback may come after
    // validatePrescription has returned. The handler for errors is the second argument of then and
    // not a catch: it turns a failure of the rules into a message, but an exception thrown by a
    // later step inside report isn't caught here and can't cause a second report.
    validateNgapRules(prescription, this._getTreatmentEditingContext()).then(report, (error) =>
      report(new InputsValidationResult(toMessageBoxInfo(error))),
    );
  }

  private checkInvoicingRatio(prescription: Prescription, report: ValidateCallback): void {
    // Gets the same mode and the same permission for the prescription's note, so its messages
    // follow the settings of the run around it.
    const validator = new InvoicingRatioValidator(this._inputsValidationMode, this._allowPrescriptionInfos);
    validator.validatePrescriptionInvoicingRatio(prescription, report);
  }
}
