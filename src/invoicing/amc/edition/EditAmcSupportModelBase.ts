import { AmcSupportType } from "../../../codes/amc/AmcSupportType.js";
import type { PeriodPickerMode } from "../../../codes/dialogs/PeriodPickerMode.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import type { AmcSupportFormula } from "../../../records/amc/formulas/AmcSupportFormula.js";
import { MutualSupportedGuaranties } from "../../../records/amc/rights/MutualSupportedGuaranties.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { toValidationResult } from "../../../records/core/InputProblem.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { PageControllerModel } from "../../../services/pageControllers/PageControllerModel.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import type { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { engine } from "../../../shared.js";
import type { AcsType } from "../kinds/AcsType.js";
import type { AmeType } from "../kinds/AmeType.js";
import type { CmuIssuer } from "../kinds/CmuIssuer.js";
import type { CmuType } from "../kinds/CmuType.js";
import { ComplementaryType } from "../kinds/ComplementaryType.js";
import * as choices from "./choices.js";
import * as display from "./display.js";
import * as organisationSearch from "./organisationSearch.js";
import { formatProblem } from "./validation/fieldChecks.js";
import { validateSupport } from "./validation/validateSupport.js";

type ModelClass = new (support: AmcSupportBase, patient: Patient, secureType: SecureType) => EditAmcSupportModelBase;

const modelClassOf = chooseBy<AmcSupportType, ModelClass>("svEnums.AmcSupportType", {
  [AmcSupportType.None]: () => engine.EditAmcSupportModel,
  [AmcSupportType.Attestation]: () => engine.EditAmcSupportModel,
  [AmcSupportType.VitaleAmc]: () => engine.EditVitaleAmcAmcSupportModel,
  [AmcSupportType.VitaleMutual]: () => engine.EditVitaleMutualAmcSupportModel,
  [AmcSupportType.VitaleBeneficiaryAmoService]: () => engine.EditVitaleBeneficiaryAmoServiceAmcSupportModel,
});

/** The form of one complementary. It shows the support's two codes as a chain of simple choices. */
export abstract class EditAmcSupportModelBase extends WithOperations(
  PageControllerModel,
  choices,
  display,
  organisationSearch,
) {
  /** The given support where that is observable, else a copy of it. */
  amcSupport: AmcSupportBase;
  effectiveGuarantiesModel: MutualSupportedGuaranties;
  uiComplementaryType = ComplementaryType.None;
  uiAmeType?: AmeType | null;
  uiAcsType?: AcsType | null;
  uiCmuType?: CmuType | null;
  uiCmuIssuer?: CmuIssuer | null;

  allowAmcFormulaValidation = this.isAmcFormulaEditingAllowed();
  readOnly = false;
  /** The form is closed: an insurer or a formula that is still searched for must not reach the support. */
  isLeft = false;
  /**
   * The formula that came with the support, or was chosen in this form since, and whose contract it is in. The
   * convention came with it.
   */
  formerFormula: { formula?: AmcSupportFormula | null; payer: string; isDropped?: boolean };
  /** Set by a page with a period picker; without it, the mode follows from the dates. */
  rightsPeriodMode?: PeriodPickerMode | null;
  /** Through this such a page copies the entered period into the support. */
  updateRightsPeriodFromUI = (): void => {};
  /** Those for the insurer, by the number of the last one. */
  readonly searches = { started: 0, answered: 0 };
  /** The outcome of the last check. */
  modelIVR?: ModelInputsValidationResult;

  constructor(
    amcSupport: AmcSupportBase,
    readonly patient: Patient,
    readonly secureType: SecureType,
  ) {
    super();
    this.amcSupport = toObservable(amcSupport);
    this.formerFormula = { formula: this.amcSupport.AmcSupportFormula, payer: amcSupport.getPayerKey() };
    this.effectiveGuarantiesModel = new MutualSupportedGuaranties(amcSupport.EffectiveGuaranties);
    this.initUiProperties();
    this.listenChange();
  }

  static build(amcSupport: AmcSupportBase, patient: Patient, secureType: SecureType): EditAmcSupportModelBase {
    const Model = modelClassOf(amcSupport.amcSupportType);
    return new Model(amcSupport, patient, secureType);
  }

  /** The approval tests forbid offering the calculation of the complementary part here. */
  isAmcFormulaEditingAllowed(): boolean {
    return !isCndaMode();
  }

  isAmcFormulaNotNeeded(): boolean {
    return false;
  }

  /** The card gives the formula, and the convention that applies it is chosen. */
  isAmcFormulaInVitaleSelected(): boolean {
    const { amcSupport, patient } = this;
    const hasConvention = Boolean(amcSupport.SelectedConventionCompositeKey);
    return amcSupport.isVitaleCardAmcSupport() && hasConvention && patient.isAmcFormulaInVitale();
  }

  validateAMCFormat(): boolean {
    this.modelIVR = toValidationResult(formatProblem(this.amcSupport));
    return this.modelIVR.success;
  }

  /** The caller shows the box of a failure. */
  override validateInputs(onValidated: ValidateCallback): void {
    this.validateSharedInputs(onValidated, onValidated);
  }

  /** The checks of every kind of support. An import of conventions starts the whole validation again, for `caller`. */
  protected validateSharedInputs(caller: ValidateCallback, callback: ValidateCallback): void {
    validateSupport(this, callback, () => this.validateInputs(caller));
  }
}
