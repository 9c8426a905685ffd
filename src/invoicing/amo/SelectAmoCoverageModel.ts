import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { RegimeCode } from "../../codes/amo/RegimeCode.js";
import type { PeriodPickerMode } from "../../codes/dialogs/PeriodPickerMode.js";
import { type InvoiceStepMode, InvoiceStepModeHelper } from "../../codes/prescriptions/InvoiceStepMode.js";
import {
  PrescriptionValidationInputsMode,
  PrescriptionValidationInputsModeHelper,
} from "../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { isCndaMode } from "../../codes/runtime/isCndaMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { isSecureInvoicing } from "../../codes/secureTypes/secureTypeRequirements.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import { guarded } from "../../foundation/exceptions/guarded.js";
import { setPropertyValue, toObservable } from "../../foundation/model/Observable.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { copyProperties } from "../../foundation/objects/Objects.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import { copyFields } from "../../records/amo/support/copyFields.js";
import { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { VitaleCoverage } from "../../records/vitale/rights/VitaleCoverage.js";
import { PageControllerModel } from "../../services/pageControllers/PageControllerModel.js";
import type { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { getMode, isPeriodSelected } from "../../services/widgets/PeriodPickerModeHelper.js";
import { engine, globals } from "../../shared.js";
import type { InvoiceStepContext } from "../contexts/wizardRun/InvoiceStepContext.js";
import { AmoRateGettingContext } from "../referenceData/AmoRateGettingContext.js";

type ForPrescription = [context: InvoiceStepContext, prescription: Prescription];
type ForPatientFile = [support: AmoSupport | null | undefined, vitaleCoverages?: readonly VitaleCoverage[] | null];

const coverageFields = ["AmoCoverageText", "AmoCoverageEnd", "LocalPlan"] as const;
const aldFields = ["AldBeneficiary", "AldBeneficiaryBegin", "AldBeneficiaryEnd"] as const;

const isForPrescription = (source: ForPrescription | ForPatientFile): source is ForPrescription =>
  source[1] instanceof Prescription;

/** The form of a mandatory coverage. It edits a copy of a support, which only a valid entry is written back to. */
export class SelectAmoCoverageModel extends PageControllerModel {
  amoSupport: AmoSupport;
  /** The fund and the coverage text are the user's to enter. */
  uiIsAmoVisible = false;
  uiIsRightsDocumentTypeVisible = false;
  /** The user is offered the coverage that was read on the card. */
  uiVitaleCoverageUsageVisible = false;
  useVitaleCoverage?: boolean | null;
  /** Shown on the patient's file. */
  vitaleCoverages: readonly VitaleCoverage[] | null = null;
  /** Set by a page with a period picker; on a phone the mode follows from the dates. */
  aldPeriodMode: PeriodPickerMode | null = null;

  private readonly _target: AmoSupport;
  private readonly _prescription: Prescription | null = null;
  private readonly _stepMode: InvoiceStepMode | null = null;
  private _secureType = SecureType.Paper;
  private _isADRiIgnored = false;

  constructor(...source: ForPrescription | ForPatientFile) {
    super();
    let target: AmoSupport | null | undefined;
    if (isForPrescription(source)) {
      const [context, prescription] = source;
      this._prescription = prescription;
      this._stepMode = context.invoiceStepMode;
      target = (!prescription.isNew() && prescription.AmoSupport) || context.getPrescriptionDefaultAmoSupport();
    } else {
      [target, this.vitaleCoverages = null] = source;
      this.useVitaleCoverage = false;
    }
    if (!target) throw new ArgumentNullException("_amoSupport");
    this._target = target;
    this.amoSupport = toObservable(buildWithProperties(target, AmoSupport));
    this.updateUiBinding();
    this.bind("change", ({ field }) => {
      if (field === "useVitaleCoverage") this.applyVitaleCoverageChoice();
    });
  }

  /** The wizard keeps its model while the user goes back and chooses another type. */
  get secureType(): SecureType | null | undefined {
    return this._prescription ? this._prescription.SecureType : this._secureType;
  }

  set secureType(type: SecureType) {
    this._secureType = type;
  }

  get uiIsVitaleCoverageTableVisible(): boolean {
    return (this.vitaleCoverages?.length ?? 0) > 0;
  }

  initVisibilityFields(): void {
    const prescription = this._prescription;
    const isOffered = prescription?.isSvDegradedSecureType() && prescription.isVitaleCardCoverageUsable();
    // Silently: what the user has entered must not be replaced by the card's data.
    if (isOffered) this.useVitaleCoverage = prescription?.UseVitaleCoverage ?? true;
    this.set("uiVitaleCoverageUsageVisible", Boolean(isOffered));
  }

  updateUiIsAmoVisible(): void {
    const type = this.secureType ?? SecureType.None;
    const isWithoutCard = type !== SecureType.None && !isSecureInvoicing(type);
    const isCardChosen = this.uiVitaleCoverageUsageVisible && this.useVitaleCoverage;
    this.set("uiIsAmoVisible", isWithoutCard && !isCardChosen && !this.isADRiInForce());
  }

  updateUiBinding(): void {
    this.initVisibilityFields();
    this.updateUiIsAmoVisible();
    this.set("uiIsRightsDocumentTypeVisible", this.secureType === SecureType.SV_Degraded);
  }

  setIgnoreAmoSupportFromADRi(isIgnored: boolean): void {
    this._isADRiIgnored = isIgnored;
    const { None, VitaleADRi } = AmoRightsDocumentType;
    const { AmoRightsDocumentType: document, ADRiQueryDate } = this.amoSupport;
    if (isIgnored && document === VitaleADRi) this.set("amoSupport.AmoRightsDocumentType", None);
    if (!isIgnored && !Dates.isNullOrEmpty(ADRiQueryDate)) this.set("amoSupport.AmoRightsDocumentType", VitaleADRi);
    this.updateUiIsAmoVisible();
  }

  isCoverageTextEditingAllowed(): boolean {
    return this.uiIsAmoVisible;
  }

  getRegimeCode(): string {
    return this.amoSupport.getRegimeCode() || RegimeCode.General;
  }

  /** Replaces a coverage text that the ALD or local-plan flag contradicts by its equivalent, or by none. */
  updateAmoCoverageText(callback?: ((success: boolean) => void) | null): void {
    const support = this.amoSupport;
    const text = support.AmoCoverageText;
    const agrees = () =>
      support.isAldCoverageText() === support.AldBeneficiary && support.isLocalPlanCoverageText() === support.LocalPlan;
    if (!text || agrees()) {
      callback?.(true);
      return;
    }
    // The search of an equivalent prices an act, which throws where the tables lack a row.
    AmoRateGettingContext.waitOnSingletonLoading((_success, tables) =>
      guarded(
        (success: boolean) => callback?.(success),
        [false],
        (done) => {
          const { LocalPlan, AldBeneficiary } = support;
          const updated = tables?.getUpdatedAmoCoverageText(text, this.getRegimeCode(), LocalPlan, AldBeneficiary);
          setPropertyValue(support, "AmoCoverageText", updated ?? text);
          done(tables !== null);
        },
      ),
    );
  }

  override validateInputs(callback: (result: InputsValidationResult) => void): void {
    this.checkInputs((result) => {
      if (result.success) this.apply();
      callback(result);
    });
  }

  /** Writes nothing back, for a step that has more to check. */
  checkInputs(callback: (result: InputsValidationResult) => void): void {
    const result = this.checkEntry();
    const finish = () => callback(result);
    // A user who doesn't see the text can't correct it.
    if (this.isCoverageTextEditingAllowed()) finish();
    else this.updateAmoCoverageText(finish);
  }

  applyCardUse(): void {
    const choice = this.uiVitaleCoverageUsageVisible ? this.useVitaleCoverage : null;
    if (this._prescription) this._prescription.UseVitaleCoverage = choice;
  }

  private checkEntry(): InputsValidationResult {
    const mode =
      this._stepMode === null
        ? PrescriptionValidationInputsMode.forSaving
        : InvoiceStepModeHelper.toPrescriptionValidationInputsMode(this._stepMode);
    const validator = new engine.AmoSupportInputsValidator(
      mode,
      PrescriptionValidationInputsModeHelper.isForInvoicingLike(mode),
    );
    const isCardUsed = this.uiVitaleCoverageUsageVisible
      ? this.useVitaleCoverage
      : this._prescription?.isVitaleCoverageUsed();
    const type = this.secureType ?? SecureType.None;
    const result = validator.validateAmoCoverage(this.amoSupport, type, type !== SecureType.Paper, Boolean(isCardUsed));
    return result.success && this.amoSupport.AldBeneficiary ? this.checkAldPeriod() : result;
  }

  private checkAldPeriod(): InputsValidationResult {
    const { AldBeneficiaryBegin: begin, AldBeneficiaryEnd: end } = this.amoSupport;
    const mode = this.aldPeriodMode ?? (globals.KelmConfig.isInHtml ? null : getMode(begin, end, true));
    return isPeriodSelected(mode, begin, end, "de la couverture ALD");
  }

  private apply(): void {
    this.applyCardUse();
    // The patient's file or other prescriptions may name the support too: the step knows which one takes the entry.
    const isLeftToStep =
      this._prescription && (this._target === this._prescription.Patient?.AmoSupport || !this._target.isNew());
    if (!isLeftToStep) copyProperties(this.amoSupport, this._target);
  }

  private isADRiInForce(): boolean {
    if (this._isADRiIgnored) return false;
    const isFromADRi = this.amoSupport.AmoRightsDocumentType === AmoRightsDocumentType.VitaleADRi;
    return isFromADRi || Boolean(this._prescription?.Patient?.isADRiQueryResult());
  }

  /** The patient's file holds the card's coverage. The approval tests want a user who declines it to key in their own. */
  private applyVitaleCoverageChoice(): void {
    const onFile = this._prescription?.Patient?.AmoSupport;
    // Another fund that was chosen meanwhile would be billed, which the page no longer shows.
    if (onFile) copyFields(onFile, this.amoSupport, ["Amo", "AmoId"]);
    if (!this.useVitaleCoverage && isCndaMode()) {
      for (const name of coverageFields) setPropertyValue(this.amoSupport, name, null);
    } else if (onFile) {
      copyFields(onFile, this.amoSupport, [...coverageFields, ...(this.useVitaleCoverage ? aldFields : [])]);
    }
    this.updateUiIsAmoVisible();
  }
}
