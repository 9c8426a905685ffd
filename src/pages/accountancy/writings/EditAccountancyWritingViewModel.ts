import {
  type eAccountancyWritingMainType,
  eAccountancyWritingMainTypeHelper,
} from "../../../codes/accountancy/eAccountancyWritingMainType.js";
import type { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import type { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { toCurrencyFormat } from "../../../foundation/texts/amounts.js";
import { AccountancyWriting } from "../../../records/accountancy/AccountancyWriting.js";
import type { FiscalYearAccountDescription } from "../../../records/accountancy/FiscalYearAccountDescription.js";
import { type Check, firstFailure, type ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { pageProxy } from "../pageServices.js";
import { editModeEnumName, WithTitleEditionViewModel } from "../WithTitleEditionViewModel.js";
import {
  amountOf,
  detachFromOriginal,
  detachParts,
  forgetHistory,
  type Line,
  newLine,
  totalOfLines,
} from "./writingLines.js";

const { New, Edit, Consult, Copy } = eEditableListAction;

const unbalancedIcon = `<i id="warning" class="qfx qfx-warning" title="L'écriture n'est pas équilibrée" style="margin-right: 5px"></i>`;

/**
 * What the popups of all writings share. They also edit guides: templates that have a name and no amounts.
 * The page reacts to the record's changes itself, since only it can filter the accounts that it offers.
 */
export abstract class EditAccountancyWritingViewModel extends WithTitleEditionViewModel<AccountancyWriting> {
  /** The accounts of the current fiscal year; none until `load` has succeeded. */
  fiscalYearAccountComboBoxItems: FiscalYearAccountDescription[] = [];
  breakdowns: Line[] = toObservable<Line>([]);

  constructor(writing: object | null, editMode: eEditableListAction, isGuide = false) {
    super(writing, AccountancyWriting);
    if (![New, Edit, Consult, Copy].includes(editMode)) throw new InvalidEnumException(editModeEnumName, editMode);
    this.editMode = editMode;
    this.model.isGuide = isGuide;
    this.model.isConsultation = editMode === Consult;
    if (editMode === New) {
      this.model.AccountancyWritingType = this.getNewAccountancyWritingType() ?? this.model.AccountancyWritingType;
    } else {
      if (editMode === Copy || Guid.isNullOrEmpty(this.model.Id)) this.startCopy();
      this.setLinesAmount();
      if (!isGuide) this.setDefaultValuesWhenGuideMode();
    }
  }

  abstract getAccountancyWritingMainType(): eAccountancyWritingMainType;

  /** Null where the user chooses the type. */
  abstract getNewAccountancyWritingType(): eAccountancyWritingType | null;

  abstract getDisplayedAmountCore(line: Line): number;

  abstract getBreakdownAccountTypes(): eAccountType[];

  abstract isAccountancyWritingBalanced(): boolean;

  /** Puts the edited lines back into the writing. */
  abstract rebuildModel(): void;

  /** What the writing must pass to be saved, in the order in which the user hears of it. */
  protected abstract getChecks(): Check[];

  /** A writing that was filled from a guide must not be saved over that guide. */
  setDefaultValuesWhenGuideMode(): void {
    if (this.model.GuideName) detachFromOriginal(this.model);
  }

  override getNumber(): string | null {
    return this.getNumberedWriting().Number?.toString() ?? null;
  }

  override uiGetTitle(): string {
    const { isGuide, GuideName } = this.model;
    if (isGuide)
      return this.model.isNew() ? `Nouveau guide : ${this.getEditableObjectName()}` : `Guide ${GuideName ?? ""}`;
    return GuideName ? `${this.getEditModeTitle(New)} : ${GuideName}` : super.uiGetTitle();
  }

  uiIsWritingGuideButtonVisible(): boolean {
    return this.editMode === New && !this.model.isGuide;
  }

  uiIsGuideNameVisible(): boolean {
    return this.model.isGuide && !this.model.isConsultation;
  }

  uiGetBreakdownsGridSumAmountHtml(): string {
    if (this.breakdowns.length === 0) return "";
    const total = toCurrencyFormat(totalOfLines(this.breakdowns));
    return this.isAccountancyWritingBalanced() ? total : unbalancedIcon + total;
  }

  getEditableObjectName(): string {
    return eAccountancyWritingMainTypeHelper.getName(this.getAccountancyWritingMainType());
  }

  isMale(): boolean {
    return eAccountancyWritingMainTypeHelper.isMale(this.getAccountancyWritingMainType());
  }

  /** A guide's line shows no amount, rather than 0. */
  getDisplayedAmount(line: Line): number | null {
    return line.DebitAmount == null || line.CreditAmount == null ? null : this.getDisplayedAmountCore(line);
  }

  setLinesAmount(): void {
    for (const line of this.model.AccountancyWritingLines) line.amount = this.getDisplayedAmount(line);
  }

  getBreakdownFiscalYearAccountDataSource(): FiscalYearAccountDescription[] {
    return this.accountsOf(this.getBreakdownAccountTypes());
  }

  getFiscalYearAccountDescription(id: string | null): FiscalYearAccountDescription | null {
    return singleOrDefault(this.fiscalYearAccountComboBoxItems, null, (account) => account.Id === id);
  }

  /** An account that the list doesn't hold is of no type. */
  hasAccountOfType(line: Line, type: eAccountType): boolean {
    return this.getFiscalYearAccountDescription(line.FiscalYearAccountId)?.AccountType === type;
  }

  isAnyBreakdownWithoutAmount(): boolean {
    return this.breakdowns.some((line) => (amountOf(line) ?? 0) === 0);
  }

  /** Calls back also after a failure, once its box is closed. `reverseSign` is for the balances that the list shows. */
  load(loaded: () => void, reverseSign = false): void {
    new (pageProxy("FiscalYearAccountProxy"))().getComboBoxDataSource((failure, accounts) => {
      if (failure) {
        failure.dialogResultCallback = () => loaded();
        showAndCallback(failure);
      } else {
        this.fiscalYearAccountComboBoxItems = accounts;
        loaded();
      }
    }, reverseSign);
  }

  /** Only a success changes the writing. */
  validateInputs(callback: ValidateCallback): void {
    const result = firstFailure(...this.getChecks());
    if (result.success) {
      this.rebuildModel();
      // Stored with the guide's name, the writing would count as a new one at each edit.
      if (!this.model.isGuide) this.setModel("GuideName", null);
    }
    callback(result);
  }

  /** The title of a copy names the original. */
  protected getNumberedWriting(): AccountancyWriting {
    return this.editMode === Copy ? this.cache : this.model;
  }

  protected accountsOf(types: readonly eAccountType[]): FiscalYearAccountDescription[] {
    return this.fiscalYearAccountComboBoxItems.filter((account) => types.includes(account.AccountType));
  }

  /** The account that a new line takes when there is no other to choose. */
  protected onlyBreakdownAccountId(): string | null {
    const [account, other] = this.getBreakdownFiscalYearAccountDataSource();
    return account && !other ? account.Id : null;
  }

  /** The grid gets a copy: what is written to the returned line afterwards doesn't reach it. */
  protected appendBreakdown(values: Partial<Line>): Line {
    const line = newLine({ ...values, AccountancyWritingId: this.editMode === Copy ? null : this.model.Id });
    this.breakdowns.push(toObservable(line));
    return line;
  }

  /** The page clears the identity of the writing alone, that of a copy maybe later. It may also open a new one. */
  private startCopy(): void {
    const { Id, GuideName, AccountancyWritingLines: lines } = this.model;
    const hasStoredLines = lines.some((line) => !Guid.isNullOrEmpty(line.Id));
    if (this.editMode === Copy || (hasStoredLines && !GuideName)) forgetHistory(this.model);
    if (Guid.isNullOrEmpty(Id)) detachFromOriginal(this.model);
    else detachParts(this.model);
  }
}
