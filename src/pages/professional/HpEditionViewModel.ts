import { CategoryCodeHelper } from "../../codes/people/professionals/CategoryCodeHelper.js";
import { ConventionalCode } from "../../codes/people/professionals/ConventionalCode.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { WithOperations } from "../../foundation/model/WithOperations.js";
import * as Strings from "../../foundation/texts/Strings.js";
import type { Hp } from "../../records/people/professionals/Hp.js";
import { HpProperties } from "../../records/people/professionals/HpProperties.js";
import { situationFields } from "../../records/people/professionals/situationFields.js";
import type { EditionViewModelHandlers } from "../../services/edition/EditionViewModelHandlers.js";
import type { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { firstFailure, runSteps, success, type ValidateCallback } from "../../services/popups/inputsValidation.js";
import { globals } from "../../shared.js";
import { checkNationalIdentification } from "./checks/identityChecks.js";
import { specialityOfNumber } from "./checks/invoicingNumberChecks.js";
import { validationSteps } from "./checks/validationSteps.js";
import { emptyColor } from "./form/agendaColors.js";
import { HpBaseEditionViewModel } from "./HpBaseEditionViewModel.js";
import { isPersonChanged, type OpeningValues, openingValuesOf } from "./OpeningValues.js";
import * as viewState from "./viewState.js";

const defaultCabinetCode = 0;

/** The form of a professional: what it shows, how the record reacts to its own changes, and its checks. */
export class HpEditionViewModel extends WithOperations(HpBaseEditionViewModel, viewState) {
  /** What the user says of the professional. Of a new one nothing is known yet. */
  hasCps?: boolean;
  /** The request path of the stored signature. */
  readonly downloadSignatureUrl: string;
  /** In the checks, "changed" means since the opening, not since the last validation. */
  opening: OpeningValues;
  /** The numbers that the user has vouched for, and isn't asked about again. */
  readonly confirmedNumbers: { ofSubstitute?: string | null; ofHealthCenter?: string | null } = {};
  /** The signature that a change of name has taken off. */
  private removedSignature: Hp["Signature"] = null;
  /** What went with the number of the opening, once another one has taken its place. */
  private leftSituation: Pick<Hp, (typeof situationFields)[number]> | null = null;
  /** Of the latest check. */
  inputsValidationResult: InputsValidationResult | null = null;

  constructor(hp: object | null) {
    super(hp);
    const { model } = this;
    if (model.SmartcardRead || !model.isNew()) this.hasCps = Boolean(model.SmartcardRead);
    this.downloadSignatureUrl = `Hp/DownloadSignature/${model.Id ?? ""}`;
    this.opening = openingValuesOf(model);
  }

  override initialize(handlers?: EditionViewModelHandlers | null): void {
    super.initialize(handlers);
    this.bind("change", ({ field }) => {
      if (field === "hasCps") this.refresh("isProfessionalInfoVisible");
    });
  }

  /** The page calls it once, after `initialize`. */
  initModel(): void {
    const { model } = this;
    // The scan of a signature needs an identity. Without a stamp the record stays new.
    if (Guid.isNullOrEmpty(model.Id)) model.Id = Guid.newGuid();
    if (model.isNew()) model.CabinetCode = defaultCabinetCode;
    this.opening = openingValuesOf(model);
  }

  /** Makes the form ask these functions again. */
  refresh(...names: (keyof typeof viewState)[]): void {
    for (const name of names) this.change(`${name}()`);
  }

  override onPropertyChanged(name: string): void {
    if (name === "LastName" || name === "FirstName") {
      this.fillBlankInitials();
      this.restoreSignature();
    } else if (name === "InvoicingNumber") this.onInvoicingNumberChanged();
    else if (name === "ExecutePracticeMode") this.refresh("uiGetManageReplacementTitle");
    else if (name === "Signature") {
      this.modelChange(HpProperties.SIGNATURE_EXISTS);
      this.refresh("getSrcImageSignature");
    }
  }

  /** It is that of the person whom the record named before. */
  removeSignature(): void {
    this.removedSignature = this.model.Signature;
    this.setModel("Signature", null);
  }

  /** Once a mistyped name is corrected, the signature is theirs again. */
  private restoreSignature(): void {
    const { model, removedSignature } = this;
    if (!removedSignature || isPersonChanged(model, this.opening)) return;
    this.removedSignature = null;
    if (!model.signatureExists()) this.setModel("Signature", removedSignature);
  }

  private fillBlankInitials(): void {
    if (Strings.isNullOrWhiteSpace(this.model.Initials)) this.model.initInitials(false);
  }

  private onInvoicingNumberChanged(): void {
    const { model } = this;
    this.refresh(
      "showHealthCenter",
      "isPracticeModeVisible",
      "isInvoicingContextInfosVisible",
      "uiIsRppsInfosVisible",
      "isProfessionalInfoVisible",
    );
    if (this.restoreSituation()) return;
    this.leftSituation ??= { ...model };
    model.clearInvoicingContextInfosExceptInvoicingNumber();
    if (model.isTitular()) this.setModel("CabinetCode", defaultCabinetCode);
    this.initSpecialityCode();
    if (!CategoryCodeHelper.isHealthCenter(model)) return;
    // Health centres are those of nurses. The zones stay empty: their cards hold none, so the user enters them.
    this.setModel("SpecialityCode", SpecialityCode.Infirmier);
    this.setModel("ConventionalCode", ConventionalCode.Contracted);
  }

  /** A mistyped number that is corrected has its context again. A change of kind has cleared that for good. */
  private restoreSituation(): boolean {
    const { model, opening, cache, leftSituation } = this;
    const isBack = model.hasInvoicingNumber() && model.InvoicingNumber === opening.InvoicingNumber;
    if (!leftSituation || !isBack || model.ExecutePracticeMode !== cache.ExecutePracticeMode) return false;
    this.leftSituation = null;
    for (const field of situationFields) this.setModel(field, leftSituation[field]);
    return true;
  }

  initSpecialityCode(): void {
    const { model } = this;
    if (model.isFictional()) return;
    const byDefault = model.isTitular() ? globals.KelmConfig.specialityCode : null;
    this.setModel("SpecialityCode", this.doesNumberDecideSpeciality() ? specialityOfNumber(model) : byDefault);
  }

  /** The user can't choose such a speciality. */
  isSpecialityCodeFromCategoryCode(): boolean {
    return this.doesNumberDecideSpeciality() && specialityOfNumber(this.model) !== null;
  }

  private doesNumberDecideSpeciality(): boolean {
    return this.model.isInvoicingContextInfosRequired() && this.model.isInvoicingNumberValid();
  }

  checkHpNationalIdentification(): boolean {
    this.inputsValidationResult = firstFailure(() => checkNationalIdentification(this.model));
    return this.inputsValidationResult.success;
  }

  /** Shows its questions itself and calls back once. A failure without a box was the user's choice, or is shown already. */
  override validateInputs(onValidated: ValidateCallback): void {
    if (this.model.AgendaColor === emptyColor) this.setModel("AgendaColor", "");
    // Nothing may keep a record from being deactivated.
    if (this.model.IsInactive) {
      onValidated(success());
      return;
    }
    const restart = () => this.validateInputs(onValidated);
    runSteps(validationSteps(this, restart), (result) => {
      this.inputsValidationResult = result;
      if (result.success) this.fillBlankInitials();
      onValidated(result);
    });
  }
}
