/*
 * Checks the data of a mandatory insurance, whether they come from a prescription, a bare support
 * or another object with the same fields. Small helpers first reduce the source to its data and to
 * the way the coverage is used, so that the checks needn't know what they were given. The mode
 * then decides about gaps: many missing values are tolerated when saving and refused from
 * invoicing on, whereas contradictory values are refused in both. The full validation goes through
 * coverage, beneficiary service, free care and birth, and reports the first failure.
 */
import type { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import type { PeriodPickerMode } from "../../../codes/dialogs/PeriodPickerMode.js";
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";
import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { joinParagraphs } from "../../../foundation/texts/lines.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { compareDateToDate } from "../../../records/prescriptions/prescription/compareDateToDate.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import {
  failure,
  firstFailure,
  questionBox,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../services/popups/inputsValidation.js";
import { isPeriodSelected } from "../../../services/widgets/PeriodPickerModeHelper.js";
import { InputsValidator } from "../InputsValidator.js";
import { AmoInputsValidator } from "./AmoInputsValidator.js";
import {
  type CoverageUse,
  checkAldPeriod,
  checkCoverageText,
  requireChosenCoverage,
  requireRightsDocument,
} from "./coverageChecks.js";
import { isSecuredWithCards } from "./isSecuredWithCards.js";

// The models of the wizard's steps pass themselves in place of the support.
interface FreeCareData {
  readonly SmgSupport?: boolean | null;
  readonly SmgAmount?: number | null;
  /**
   * The only field that the validator writes: it keeps the user's last answer about a zero amount,
   * so that a confirmed zero isn't questioned again.
   */
  smgAmountZeroConfirmed?: boolean | null;
}

interface ChildBirthData {
  readonly ChildBirthAtOtherDate?: boolean | null;
  readonly ChildBirthRealDate?: Date | null;
  readonly MaternityRiskEndDate?: Date | null;
}

interface AmoServiceData {
  readonly BeneficiaryAmoService?: boolean | null;
  readonly BeneficiaryAmoServiceCode?: BeneficiaryAmoServiceCode | null;
  readonly BeneficiaryAmoServiceBegin?: Date | null;
  readonly BeneficiaryAmoServiceEnd?: Date | null;
}

type OptionalDate = Date | null | undefined;

/** The secure type, the AMO third paying, and whether the Vitale coverage is used. A prescription tells them itself. */
type Use = [
  secureType: SecureType | null | undefined,
  isAmoThirdPaying: boolean | null | undefined,
  isVitaleCoverageUsed: boolean,
];

const { Smaller } = ComparerResult;
const inPrescription = " dans la prescription";
const smgAmount = "Le montant de prise en charge pour les « Soins Médicaux Gratuits »";
const zeroAmountTitle = "Montant de prise en charge SMG nul ?";

/** Checks the entered data of a mandatory insurance. */
export class AmoSupportInputsValidator extends InputsValidator {
  /**
   * Field initialisers run after the base constructor, so the inherited mode and setting can be
   * read here. The nested validator thus works in the same mode as this one.
   */
  private readonly amoValidator = new AmoInputsValidator(this._inputsValidationMode, this._allowPrescriptionInfos);

  /**
   * A prescription knows its own use. For a bare support the caller must supply all three values,
   * or they would count as no secure type, no third paying and no Vitale coverage.
   */
  validateAmoSupport(prescription: Prescription): InputsValidationResult;
  validateAmoSupport(support: AmoSupport, ...use: Use): InputsValidationResult;
  validateAmoSupport(source: Prescription | AmoSupport, ...use: Partial<Use>): InputsValidationResult {
    // Must come first: dataOf returns whatever isn't a prescription unchanged, so a foreign object
    // would otherwise be checked as if it were a support.
    refuseOtherSource(source);
    const support = dataOf(source);
    // A null support passes the last three checks, so the coverage check alone decides whether it
    // may be missing. Free care is judged on the support's own SmgSupport here; the risk type
    // counts only when validateSmg receives the prescription itself.
    return this._keep(
      firstFailure(
        () => this.checkCoverage(source, use),
        () => this.validateBeneficiaryAmoService(support),
        () => this.validateSmg(support),
        () => this.validateChildBirth(support),
      ),
    );
  }

  validateAmoCoverage(prescription: Prescription): InputsValidationResult;
  validateAmoCoverage(data: AmoSupport | null | undefined, ...use: Use): InputsValidationResult;
  validateAmoCoverage(
    source: Prescription | AmoSupport | null | undefined,
    ...use: Partial<Use>
  ): InputsValidationResult {
    // Null is accepted as a source here and handled as missing data, whereas validateAmoSupport
    // throws for it.
    return this._keep(this.checkCoverage(source, use));
  }

  /** Asks whether a free care without an amount is meant; the caller decides what each answer does. */
  validateNoSmgAmount(
    data: FreeCareData | null | undefined,
    note: string | null,
    onAnswer: DialogResultCallback,
  ): InputsValidationResult {
    // A missing amount counts as 0, so both lead to the question. Any other amount passes here,
    // even a negative one, which is left to validateSmg.
    if (!data?.SmgSupport || (data.SmgAmount ?? 0) !== 0) return this._keep(success());
    // Nothing is shown yet: the question travels inside the result with its handler. The third of
    // its three buttons, the one that cancels, is the default.
    return this._keep(
      new InputsValidationResult(
        "AmoSupport.SmgAmount",
        askForZeroAmount(note),
        zeroAmountTitle,
        MessageBoxButtons.YesNoCancel,
        MessageBoxIcon.Warning,
        onAnswer,
        MessageBoxDefaultButton.Button3,
      ),
    );
  }

  /**
   * Without confirmZero the result is returned. With it, even when false, nothing is returned and
   * the outcome goes to the callback.
   */
  validateSmg(source: Prescription | FreeCareData | null | undefined): InputsValidationResult;
  validateSmg(
    source: Prescription | FreeCareData | null | undefined,
    confirmZero: boolean,
    callback?: ValidateCallback | null,
  ): void;
  validateSmg(
    source: Prescription | FreeCareData | null | undefined,
    confirmZero?: boolean,
    callback?: ValidateCallback | null,
  ): InputsValidationResult | undefined {
    const data = dataOf(source);
    // Either sign is enough: the support's own flag or, for a prescription, its risk type. The
    // latter works even when the prescription has no support.
    const isFreeCare = data?.SmgSupport || (source instanceof Prescription && source.RiskType === RiskType.FreeCare);
    const result = this._keep(isFreeCare ? this.checkSmgAmount(data?.SmgAmount) : success());
    // Compares with undefined because false is a real choice, which selects the callback without
    // the question.
    if (confirmZero === undefined) return result;
    // Only an entered 0 is questioned. A null amount has been settled by checkSmgAmount, which
    // refuses it from invoicing on and lets it pass when saving.
    if (confirmZero && isFreeCare && data?.SmgAmount === 0 && !data.smgAmountZeroConfirmed)
      this.confirmZeroAmount(data, callback);
    else callback?.(result);
  }

  validateChildBirth(source: Prescription | ChildBirthData | null | undefined): InputsValidationResult {
    const data = dataOf(source);
    // The dates matter only for a birth at another date; otherwise they are ignored, even if they
    // are filled in.
    if (!data?.ChildBirthAtOtherDate) return this._keep(success());
    const { ChildBirthRealDate: birth, MaternityRiskEndDate: end } = data;
    // The limit itself is allowed: a birth on 5 March with a maternity end on 5 March is valid,
    // while an end on 4 March is refused.
    const notAfter = (limit: OptionalDate, designation: string) =>
      compareDateToDate(birth, "ChildBirthRealDate", "réelle d'accouchement", limit, designation, Smaller);
    // The order decides which message appears. A birth in 2999 without a maternity end is reported
    // as an incoherent birth date, not as a missing end, and the end is required before the birth
    // is compared with it.
    return this._keep(
      firstFailure(
        () => notAfter(dateNow(), "de ce jour"),
        () => (Dates.isNullOrEmpty(end) ? requireMaternityEnd(birth, placeOf(source)) : null),
        () => notAfter(end, "de fin de prise en charge pour la maternité"),
      ),
    );
  }

  /** With the mode of a period picker, the dates that it asks for are required too. */
  validateBeneficiaryAmoPeriode(
    begin: OptionalDate,
    end: OptionalDate,
    isAcs: boolean,
    ...mode: [] | [mode: PeriodPickerMode | null | undefined]
  ): InputsValidationResult {
    // The ACS wording has a fixed "du" and ignores the preposition; only the other wording varies
    // between "du" and "au".
    const name = (preposition: string) => (isAcs ? "du Tiers-Payant ACS" : `${preposition} Service AMO Bénéficiaire`);
    // Tests whether a mode was passed, not its value: an explicit null or undefined still goes to
    // the picker's own check.
    if (mode.length) return isPeriodSelected(mode[0], begin, end, name("du"));
    const designation = `de début de la période des droits ${name("au")}`;
    // Without a mode, a period with a begin and no end is valid. The result isn't passed through
    // _keep here; validateBeneficiaryAmoService does that for its own use.
    return compareDateToDate(begin, "BeneficiaryAmoServiceBegin", designation, end, "de fin", Smaller);
  }

  validateBeneficiaryAmoService(data: AmoServiceData | null | undefined): InputsValidationResult {
    if (!data?.BeneficiaryAmoService) return this._keep(success());
    // The code is required in every mode, even when only saving, and its absence is reported
    // before the dates. No picker mode is passed on, so the period may stay open.
    return this._keep(
      data.BeneficiaryAmoServiceCode == null
        ? failure(
            "BeneficiaryAmoServiceCode",
            "Le code du Service AMO Bénéficiaire n'a pas été indiqué.",
            "Code du Service AMO Bénéficiaire requis",
          )
        : this.validateBeneficiaryAmoPeriode(data.BeneficiaryAmoServiceBegin, data.BeneficiaryAmoServiceEnd, false),
    );
  }

  private checkCoverage(
    source: Prescription | AmoSupport | null | undefined,
    given: Partial<Use>,
  ): InputsValidationResult {
    const data = dataOf(source);
    const use = useOf(source, given);
    const isInvoicing = this._isAtLeastForInvoicing();
    // Data that are missing altogether may be saved but not invoiced. The message names the
    // prescription only when the source was one.
    if (!data) {
      const message = `Le support de prise en charge AMO n'est pas indiquée${use.place}.`;
      return isInvoicing ? failure("amoCoverageDatas", message, "Support AMO requis") : success();
    }
    // The organisation's codes and name matter only for a prescription secured with cards. For a
    // bare support they aren't examined, whatever secure type the caller gives.
    const isAddressed = isInvoicing && source instanceof Prescription && isSecuredWithCards(use.secureType);
    // The chosen coverage comes first, so that a missing organisation gets its own message. The
    // guard on data.Amo is still needed, because that check lets it be absent when the Vitale
    // coverage is used, for example. The last two checks look for contradictions and run in every
    // mode.
    return firstFailure(
      () => (isInvoicing ? requireChosenCoverage(data, use) : null),
      () => (isAddressed && data.Amo ? this.amoValidator.validate(data.Amo) : null),
      () => (isInvoicing ? requireRightsDocument(data, use) : null),
      () => checkAldPeriod(data),
      () => checkCoverageText(data, use),
    );
  }

  private checkSmgAmount(amount: number | null | undefined): InputsValidationResult {
    // Only a missing amount is refused here. An entered 0 is accepted, as the message tells the
    // user.
    if (amount == null && this._isAtLeastForInvoicing()) {
      const message = `${smgAmount} n'a pas été indiqué.\n\nCe montant peut être égal à 0 si tel est le cas.`;
      return failure("SmgAmount", message, "Montant SMG requis");
    }
    // Saving tolerates a missing amount but not a negative one: -1 is refused in both modes and
    // shown as "-1.00 €".
    if (amount == null || amount >= 0) return success();
    return failure(
      "SmgAmount",
      `Le montant de ${amount.toFixed(2)} € correspondant à la prise en charge pour les « Soins Médicaux Gratuits » ne peut pas être négatif.`,
      "Montant SMG négatif",
    );
  }

  private confirmZeroAmount(data: FreeCareData, callback?: ValidateCallback | null): void {
    // Builds the handler for one button. The answer is stored on the data before the callback
    // runs, so a callback that validates again already finds it. "Non" stores false, which makes
    // the next validation ask once more, and its failure is silent because the user has just
    // answered.
    const answer = (isZero: boolean) => () => {
      data.smgAmountZeroConfirmed = isZero;
      const result = this._keep(isZero ? success() : silentFailure());
      callback?.(result);
    };
    // The box is opened directly, and no result for the question goes to the callback. The caller
    // hears nothing until a button is pressed.
    showAndCallback(
      questionBox({
        title: zeroAmountTitle,
        message: askForZeroAmount(null),
        buttons: MessageBoxButtons.YesNo,
        defaultButton: MessageBoxDefaultButton.Button3,
        answers: { [DialogResult.Yes]: answer(true), [DialogResult.No]: answer(false) },
      }),
    );
  }
}

/**
 * A prescription may have no support, hence the null. Any other source is its own data, which lets
 * the models of the steps be passed as they are.
 */
const dataOf = <T>(source: Prescription | T): AmoSupport | T | null | undefined =>
  source instanceof Prescription ? source.AmoSupport : source;

const placeOf = (source: unknown): string => (source instanceof Prescription ? inPrescription : "");

function useOf(source: unknown, given: Partial<Use>): CoverageUse {
  // For a prescription its own values win, and any that were passed in are ignored.
  const [secureType, isAmoThirdPaying, isVitaleCoverageUsed]: Partial<Use> =
    source instanceof Prescription ? [source.SecureType, source.AmoPayingThird, source.isVitaleCoverageUsed()] : given;
  // Missing values become definite ones, so the coverage checks never meet null: the secure type
  // falls back to None, and a flag that is null or undefined counts as false.
  return {
    secureType: secureType ?? SecureType.None,
    isAmoThirdPaying: isAmoThirdPaying === true,
    isVitaleCoverageUsed: isVitaleCoverageUsed === true,
    place: placeOf(source),
  };
}

function refuseOtherSource(source: object | null | undefined): void {
  if (source instanceof Prescription || source instanceof AmoSupport) return;
  // The message names what was received: the class of the object, or "null" when there was none,
  // as in "null au lieu de AmoSupport ou Prescription".
  throw new ArgumentTypeException("AmoSupport ou Prescription", source?.constructor.name ?? "null", "_arg0");
}

/**
 * Shared by both ways of asking, so that they show the same question; only validateNoSmgAmount can
 * insert a note from its caller.
 */
const askForZeroAmount = (note: string | null): string =>
  joinParagraphs(`${smgAmount} n'a pas été saisi.`, note, "Est-ce que ce montant est nul ?");

function requireMaternityEnd(birth: OptionalDate, place: string): InputsValidationResult {
  // The hint is given only when the birth date is missing too. With a birth on 5 March and no end,
  // the message asks for the end date alone.
  const hint = Dates.isNullOrEmpty(birth)
    ? "\n\nElle peut être déterminée en indiquant la date réelle d'accouchement valide."
    : "";
  return failure(
    "MaternityRiskEndDate",
    `La date de fin de prise en charge pour la maternité n'a pas été indiquée${place}.${hint}`,
    "Date de fin de l'exonération Maternité requise",
  );
}
