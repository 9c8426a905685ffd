/*
 * Keeps an account's class, category and tax return line in step with its number, and checks the
 * entry before it is saved. Initialization remembers the stored number and line, then waits for
 * the catalogue of account roots. From then on, a change of number looks up its root again, and
 * this rewrites the model and the descriptions shown. Validation relies on what the last lookup
 * wrote.
 */
import { eAccountTypeHelper } from "../../../codes/accountancy/eAccountType.js";
import {
  eAccountancyTaxReturnReportType,
  eAccountancyTaxReturnReportTypeHelper,
} from "../../../codes/accountancy/taxes/eAccountancyTaxReturnReportType.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { isInteger } from "../../../foundation/texts/conversions.js";
import { FiscalYearAccount } from "../../../records/accountancy/FiscalYearAccount.js";
import { type Check, firstFailure, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { type AccountRootCatalogue, type AccountRootInfo, currentFiscalYear, pageService } from "../pageServices.js";
import { refuseIf } from "../refuseIf.js";
import { WithTitleEditionViewModel } from "../WithTitleEditionViewModel.js";
import { isValidIban } from "./isValidIban.js";

/**
 * Names of the view model's own observable values, as opposed to those of the account, which go
 * through `setModel`.
 */
const properties = {
  accountTaxReturnDescription: "uiAccountTaxReturnDescription",
  accountCashFlowConsistencyDescription: "uiAccountCashFlowConsistencyDescription",
  isRootNumberAccountValid: "uiIsRootNumberAccountValid",
} as const;

/** Edits an account of the chart, and tells as its number is typed where the account will be reported. */
export class EditFiscalYearAccountViewModel extends WithTitleEditionViewModel<FiscalYearAccount> {
  static readonly properties = properties;

  /**
   * Null until the catalogue has loaded. A lookup before that finds no root and treats the number
   * as invalid.
   */
  accountRootInfosManager: AccountRootCatalogue | null = null;
  /**
   * The number as it was when the edition began. It tells whether the stored tax return line still
   * applies.
   */
  savedUniqueAccountNumber: string | null = null;
  currentAccountInfo: AccountRootInfo | null = null;
  /** The page sets it for a copy. */
  sourceUniqueAccountNumber: string | null = null;

  uiAccountTaxReturnDescription = "";
  uiAccountCashFlowConsistencyDescription = "";
  uiIsRootNumberAccountValid = false;

  /**
   * A copy is needed because each lookup writes over the line in the model. Without it, typing
   * another number and then the first one again would lose the stored line.
   */
  private savedLineOrCode: string | null = null;

  constructor(account: object | null) {
    super(account, FiscalYearAccount);
  }

  /** Without the catalogue there is no edition: its loading shows the failure, and the callback doesn't run. */
  initializeAsync(callback: () => void): void {
    this.initialize();
    // Both values must be saved before the first lookup, which already compares the number with
    // the saved one. Otherwise an unchanged account would have its stored line replaced by null.
    this.savedUniqueAccountNumber = this.model.UniqueAccountNumber;
    this.savedLineOrCode = this.model.AccountTaxReturnBoxLineOrCode;
    pageService("AccountRootInfosManager").startSingletonLoading(true, (catalogue) => {
      if (!catalogue) return;
      this.accountRootInfosManager = catalogue;
      this.searchAccounRootInfo();
      callback();
    });
  }

  /**
   * Looks up the root of the current number, then derives the rest from it. `currentAccountInfo`
   * must be set first, as the getters below read it. When no root is found, the model gets a
   * prompt as its class and an empty category.
   */
  searchAccounRootInfo(): void {
    this.currentAccountInfo = this.accountRootInfosManager?.getAccountRootInfo(this.model.UniqueAccountNumber) ?? null;
    this.setModel("Class", this.getClassText());
    this.setModel("Category", this.getCategoryText());
    // Say the account was stored as 5120000 with a line. Typing 5130000 writes null here, and
    // going back to 5120000 writes the stored line again.
    this.setModel("AccountTaxReturnBoxLineOrCode", this.getLineOrCode());
    this.set(properties.accountTaxReturnDescription, this.getTaxReturnDescriptionHtml());
    this.set(properties.accountCashFlowConsistencyDescription, this.getCashFlowConsistencyDescriptionHtml());
    this.set(properties.isRootNumberAccountValid, this.currentAccountInfo !== null);
  }

  override onPropertyChanged(name: string): void {
    // The lookup writes the class, the category and the line, so reacting to those names too could
    // start it again from within itself.
    if (name === "UniqueAccountNumber") this.searchAccounRootInfo();
  }

  getClassText(): string {
    return this.currentAccountInfo?.Class ?? "Entrez un numéro de compte valide";
  }

  /**
   * The empty text is what makes `numberChecks` refuse a number without a root. The class couldn't
   * serve for that, as it then holds a prompt.
   */
  getCategoryText(): string {
    return this.currentAccountInfo?.Category ?? "";
  }

  /**
   * Passes the stored line along while the number is unchanged, and null after that. There is no
   * description without both a root and the catalogue.
   */
  getTaxReturnDescriptionHtml(): string {
    if (!this.currentAccountInfo || !this.accountRootInfosManager) return "";
    const number = this.model.UniqueAccountNumber;
    const manager = this.accountRootInfosManager;
    return manager.getTaxReturnReportLineDescriptionHtmlForAccountEdition(number, this.getLineOrCode());
  }

  getCashFlowConsistencyDescriptionHtml(): string {
    if (!this.currentAccountInfo || !this.accountRootInfosManager) return "";
    const number = this.model.UniqueAccountNumber;
    return this.accountRootInfosManager.getCashFlowConsistencyReportLineDescriptionHtmlForAccountEdition(number);
  }

  getAccountTaxReturnBoxLineOrCode(): string {
    return "";
  }

  /**
   * Follows the root of the typed number, so the bank fields can come and go while the user types.
   * Hiding them doesn't empty them, and `validateInputs` still checks what they hold.
   */
  uiGetBankInfosVisibility(): boolean {
    return eAccountTypeHelper.isTreasuryAccount(this.currentAccountInfo?.AccountType);
  }

  uiIsAccountNumberNotEditable(): boolean {
    // Writing lines lock the number of an existing account, but a copy has to take another number.
    return this.model.HasAccountancyWritingLines && this.editMode !== eEditableListAction.Copy;
  }

  uiGetTaxReturnDescriptionLabel(): string {
    const type = currentFiscalYear().taxReturnReportType;
    // Without a known kind of return, the label falls back to a general wording.
    const isUnknown = type === eAccountancyTaxReturnReportType.None;
    return `Solde du compte sur la ${isUnknown ? "déclaration fiscale" : eAccountancyTaxReturnReportTypeHelper.toText(type)}`;
  }

  uiGetCashFlowConsistencyDescriptionLabel(): string {
    return "Tableau de passage";
  }

  bankInfosAllEmpty(): boolean {
    return !bankInfosOf(this.model).some(Boolean);
  }

  /**
   * The bank details go together: none or all three. A BIC alone gives false, because the details
   * are neither all empty nor all filled.
   */
  bankInfosOk(): boolean {
    return this.bankInfosAllEmpty() || bankInfosOf(this.model).every(Boolean);
  }

  /**
   * Answers during the call itself, without asking the server. The bank checks join in as soon as
   * one of the three details is filled, so an account without any isn't asked for an IBAN.
   */
  validateInputs(callback: ValidateCallback): void {
    callback(
      firstFailure(
        refuseIf(
          () => !this.model.AccountEntitled,
          "AccountEntitled",
          "Saisissez une description",
          "Description requise",
        ),
        ...numberChecks(this.model),
        ...(this.bankInfosAllEmpty() ? [] : this.bankChecks()),
      ),
    );
  }

  /**
   * For a copy, this is the number of the account copied from, not the one being typed. Modes
   * other than copy and edit, or no mode, give null.
   */
  override getNumber(editMode?: eEditableListAction): string | null {
    if (editMode === eEditableListAction.Copy) return this.sourceUniqueAccountNumber;
    return editMode === eEditableListAction.Edit ? this.model.UniqueAccountNumber : null;
  }

  isMale(): boolean {
    return true;
  }

  getEditableObjectName(): string {
    return "compte";
  }

  /** The stored line belongs to the stored number; another number takes that of its root. */
  private getLineOrCode(): string | null {
    return this.model.UniqueAccountNumber === this.savedUniqueAccountNumber ? this.savedLineOrCode : null;
  }

  /**
   * Meant for details that aren't all empty. Completeness comes before the formats, since a
   * missing BIC would also fail the test of its length, and the user should hear that it is
   * missing.
   */
  private bankChecks(): Check[] {
    const { BankAccountIBAN: iban, BankAccountBIC: bic } = this.model;
    return [
      refuseIf(
        () => !this.bankInfosOk(),
        "Bank",
        "Les informations de référence bancaire ne sont pas toutes renseignées.",
        "Référence bancaire manquante",
      ),
      refuseIf(
        () => !isValidIban(iban ?? ""),
        "BankAccountIBAN",
        "Le format de l'IBAN n'est pas correct",
        "IBAN incorrect",
      ),
      refuseIf(
        () => bic?.length !== 8 && bic?.length !== 11,
        "BankAccountBIC",
        "Le BIC doit avoir 8 ou 11 caractères.",
        "Format du BIC incorrect",
      ),
    ];
  }
}

const bankInfosOf = (account: FiscalYearAccount) => [
  account.BankAccountBIC,
  account.BankAccountDomiciliation,
  account.BankAccountIBAN,
];

/**
 * Takes the number and category as they are when the list is built, so the lookup must have run
 * for that number. A null number becomes an empty text and fails on its length, as does "512000"
 * with 6 characters. The category comes last: it refuses a well-formed number that has no root.
 */
function numberChecks({ UniqueAccountNumber, Category }: FiscalYearAccount): Check[] {
  const [number, title] = [UniqueAccountNumber ?? "", "Numéro de compte invalide"];
  return [
    refuseIf(
      () => number.length !== 7,
      "UniqueAccountNumber",
      "Votre numéro de compte doit comporter 7 chiffres",
      title,
    ),
    refuseIf(
      () => !isInteger(number),
      "UniqueAccountNumber",
      "Votre numéro de compte ne doit être composé que de chiffres",
      title,
    ),
    refuseIf(() => !Category, "Category", "Votre numéro de compte ne correspond à aucune classe", title),
  ];
}
