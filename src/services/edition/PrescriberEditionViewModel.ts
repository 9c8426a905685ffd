import { eHadPsiadInvoicingMode, HadPsiadInvoicingModeHelper } from "../../codes/invoices/eHadPsiadInvoicingMode.js";
import { PracticeMode } from "../../codes/people/professionals/PracticeMode.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import { ObservableArray } from "../../platform/ObservableArray.js";
import { toValidationResult } from "../../records/core/InputProblem.js";
import { Prescriber } from "../../records/people/prescribers/Prescriber.js";
import type { SVPrescriber } from "../../records/people/prescribers/SVPrescriber.js";
import { InputsValidationResult } from "../popups/InputsValidationResult.js";
import { EditionViewModel } from "./EditionViewModel.js";
import { findSesamVitaleProblem, missingInvoicingNumberQuestion } from "./prescriberChecks.js";

type OnValidated = (result: InputsValidationResult) => void;

const sesamVitaleFields = ["FirstName", "InvoicingNumber", "RppsNumber", "OfficeName", "StructureNumber"] as const;
const contactFields = [
  "Address1",
  "Address2",
  "CellNumber",
  "PhoneNumber",
  "Email",
  "FaxNumber",
  "PersonalNumber",
] as const;

/** How many entries of the directory fit beside the form. */
const shownDirectoryEntries = 4;

/** The form of a prescriber, who is billed through SESAM-Vitale, as a home-care service (HAD, SSIAD), or both. */
export class PrescriberEditionViewModel extends EditionViewModel<Prescriber> {
  /** Set by the page where such prescriptions exist, so that the option can't be taken away. */
  HadSsiadUsed = false;
  uiIsSesamVitale: boolean;
  /** At least one billing option is on. */
  uiIsIdentificationChecked = false;
  /** What the page found in the directory for the typed name or number. */
  svPrescribers: SVPrescriber[] = new ObservableArray();
  /** Set by the page once it shows every entry. */
  isMaxSvPrescribersVisible?: boolean;

  constructor(prescriber: object | null) {
    super(prescriber, Prescriber);
    this.uiIsSesamVitale = this.model.isSesamVitale();
    this.bind("change", ({ field }) => {
      if (field === "uiIsSesamVitale") this.clearUnusedSesamVitaleFields();
    });
    this.clearUnusedSesamVitaleFields();
    this.setuiIsIdentificationChecked();
  }

  override onPropertyChanged(name: string): void {
    const { model } = this;
    if (name === "IsHadSsiad" && !model.IsHadSsiad) this.setModel("HadInvoicingMode", eHadPsiadInvoicingMode.None);
    if (name === "HadInvoicingMode") HadPsiadInvoicingModeHelper.applyInvoicingMode(model.HadInvoicingMode, model);
  }

  private clearUnusedSesamVitaleFields(): void {
    if (this.uiIsSesamVitale) return;
    this.setModel("PracticeMode", PracticeMode.None);
    for (const field of sesamVitaleFields) this.setModel(field, null);
  }

  /** The page calls it after each switch of a billing option. */
  setuiIsIdentificationChecked(): void {
    this.set("uiIsIdentificationChecked", this.uiIsSesamVitale || Boolean(this.model.IsHadSsiad));
    if (!this.uiIsIdentificationChecked) {
      this.setModel("LastName", null);
      this.setModel("IsInactive", false);
      this.ClearContactInformation();
    }
    if (!this.uiIsSesamVitale) this.clearDirectory();
  }

  ClearContactInformation(): void {
    for (const field of contactFields) this.setModel(field, null);
    this.model.updateLocality(null);
    this.modelChange("localityDescription");
    this.clearDirectory();
  }

  private clearDirectory(): void {
    setPropertyValue(this, "svPrescribers", []);
  }

  /** The name and the invoicing number are what the directory is searched by: an entry may overwrite them unasked. */
  isModelEmptyWithoutCheckToNameAndInvoicingNumber(): boolean {
    const { model } = this;
    const fields = ["IsHadSsiad", "RppsNumber", "StructureNumber", "LocalityId", ...contactFields] as const;
    return (model.PracticeMode ?? PracticeMode.None) === PracticeMode.None && !fields.some((field) => model[field]);
  }

  isPrescriberDirectoryMagnifierVisible(): boolean {
    return !this.isMaxSvPrescribersVisible && this.svPrescribers.length > shownDirectoryEntries;
  }

  isPrescriberDirectoryDisclaimerVisible(): boolean {
    return this.svPrescribers.length > 0 && !this.isPrescriberDirectoryMagnifierVisible();
  }

  getUiIsSesamVitale(): boolean {
    return this.uiIsSesamVitale;
  }

  /** Calls back at once. Without an invoicing number that is a question, and the user's answer calls back again. */
  validateInputs(onValidated: OnValidated): void {
    let result = this.validateIdentification();
    if (result.success && this.model.IsHadSsiad) result = this.validateHadSSiadInputs();
    if (result.success && this.uiIsSesamVitale) result = this.validateSesamVitaleInputs(onValidated);
    onValidated(result);
  }

  private validateIdentification(): InputsValidationResult {
    if (!this.uiIsSesamVitale && !this.model.IsHadSsiad) {
      const message =
        "Vous devez au moins sélectionner une des options de facturation « HAD / SSIAD » ou « SESAM-Vitale ».";
      return new InputsValidationResult("IsHadSsiad", message, "Type de facturation requis");
    }
    if (this.model.LastName) return new InputsValidationResult(true);
    const message = "Veuillez saisir le nom du prescripteur.";
    return new InputsValidationResult("LastName", message, "Nom du prescripteur requis");
  }

  validateHadSSiadInputs(): InputsValidationResult {
    if (HadPsiadInvoicingModeHelper.isInvoicingModeSet(this.model.HadInvoicingMode)) {
      return new InputsValidationResult(true);
    }
    const message = "Veuillez sélectionner le mode de facturation des actes HAD / SSIAD.";
    return new InputsValidationResult("HadInvoicingMode", message, "Mode de facturation HAD / SSIAD requis");
  }

  /** `onValidated` only receives the outcome of the question about a missing invoicing number. */
  validateSesamVitaleInputs(onValidated: OnValidated): InputsValidationResult {
    const problem = findSesamVitaleProblem(this.model);
    if (problem || this.model.InvoicingNumber) return toValidationResult(problem);
    const onAnswer = (continues: boolean) => onValidated(new InputsValidationResult(continues));
    return new InputsValidationResult("InvoicingNumber", missingInvoicingNumberQuestion(this.model, onAnswer));
  }
}
