/*
 * Holds what editing a receipt and editing a payment have in common: one main line on a treasury
 * account, and breakdown lines whose amounts must add up to it. Subclasses supply the main line's
 * side, the treasury account type for a payment mode and the eligible breakdown accounts. The
 * constructor splits the model into lines, amounts are edited as signed values,
 * `setCreditAndDebitAmount` turns them into debits and credits, and `rebuildModel` joins the lines
 * again. The deposited and reconciled states of the model lock several fields.
 */
import type { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { ePayerType } from "../../../codes/accountancy/payments/ePayerType.js";
import { ePaymentMode } from "../../../codes/accountancy/payments/ePaymentMode.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { AccountancyWriting } from "../../../records/accountancy/AccountancyWriting.js";
import { AccountancyWritingLine } from "../../../records/accountancy/AccountancyWritingLine.js";
import type { FiscalYearAccountDescription } from "../../../records/accountancy/FiscalYearAccountDescription.js";
import type { Check } from "../../../services/popups/inputsValidation.js";
import { roundAmount } from "../amounts.js";
import { refuseIf } from "../refuseIf.js";
import { EditAccountancyWritingWithBreakdownsViewModel } from "./EditAccountancyWritingWithBreakdownsViewModel.js";
import { amountCheck, anyBreakdownCheck, balanceCheck, breakdownChecks, dateChecks, labelCheck } from "./lineChecks.js";
import { reconciliationTitle, validationTitle } from "./stateTitles.js";
import {
  amountOf,
  joinLines,
  type Line,
  type ObservableLine,
  positiveSideOf,
  type Side,
  splitLines,
  startLines,
  storeSignedAmount,
  toSignedAmount,
  totalOfLines,
} from "./writingLines.js";

const { WRITING_DATE, FISCAL_YEAR_ACCOUNT_ID } = AccountancyWritingLine.properties;
const { PAYMENT_MODE, PAYER_NAME } = AccountancyWriting.properties;

/**
 * Decides in `defaultBreakdownAccountId` whether a breakdown account may be proposed when none is
 * marked as the default.
 */
const paysForCare = isOneOf(ePayerType.Amo, ePayerType.Amc, ePayerType.Patient, ePayerType.HadSsiad);

/** A writing whose main line moves a treasury account, and whose breakdown lines spread that amount over others. */
export abstract class EditRevenueOrExpenseViewModel extends EditAccountancyWritingWithBreakdownsViewModel {
  static readonly properties = {
    MAIN_LINE: "mainLine",
    BREAKDOWNS: "breakdowns",
    UI_IS_REFERENCE_VISIBLE: "uiIsReferenceVisible()",
    UI_IS_PAYER_NAME_VISIBLE: "uiIsPayerNameVisible()",
    UI_IS_CB_FISCAL_YEAR_ACCOUNT_DISABLED: "uiIsCbFiscalYearAccountDisabled()",
    UI_IS_TB_PAYER_NAME_DISABLED: "uiIsTbPayerNameDisabled()",
    UI_GET_TITLE: "uiGetTitle()",
  } as const;

  mainLine: ObservableLine;

  constructor(writing: object | null, editMode: eEditableListAction, isGuide = false) {
    super(writing, editMode, isGuide);
    // Every mode except `New` starts from the lines of the writing it was given, so a copy begins
    // with the original's amounts and accounts.
    [this.mainLine, this.breakdowns] = editMode === eEditableListAction.New ? startLines() : splitLines(this.model);
  }

  /** The type that the main line's account must have. */
  abstract getTreasuryAccountType(paymentMode: ePaymentMode | null, positiveAmount: boolean): eAccountType;

  /**
   * The type whose first account is proposed when no eligible account is marked as the default.
   */
  abstract getBreakdownDefaultAccountType(): eAccountType;

  /**
   * The side on which a positive main amount is posted. Reading and storing amounts both depend on
   * it, so it must stay the same for the life of the editor, or a stored amount would come back
   * with the opposite sign.
   */
  protected abstract getMainLineSide(): Side;

  getDisplayedAmountCore(line: Line): number {
    return toSignedAmount(line, positiveSideOf(line, this.getMainLineSide()));
  }

  /** The page calls it on every line before the writing is saved. */
  setCreditAndDebitAmount(line: Line): void {
    storeSignedAmount(line, positiveSideOf(line, this.getMainLineSide()));
  }

  /** Any account may be chosen: the breakdown types only decide which one is proposed. */
  override getBreakdownFiscalYearAccountDataSource(): FiscalYearAccountDescription[] {
    return this.fiscalYearAccountComboBoxItems;
  }

  /** The new line repeats the last one, with the amount that is left to spread. */
  addBreakdown(): Line {
    const previous = this.breakdowns.at(-1);
    // With 100 on the main line and 60 already spread, the new line proposes 40; with 120 spread
    // it proposes -20. Rounding is needed because decimal subtraction leaves residue, as in 0.3 -
    // 0.1 = 0.19999999999999998. While the main amount is null, the proposal is null too.
    const amount = amountOf(this.mainLine);
    return this.appendBreakdown({
      LineNumber: this.breakdowns.length + 2,
      FiscalYearAccountId: previous ? previous.FiscalYearAccountId : this.defaultBreakdownAccountId(),
      Entitled: previous ? previous.Entitled : "",
      amount: amount == null ? null : roundAmount(amount - totalOfLines(this.breakdowns)),
      WritingDate: this.mainLine.WritingDate,
    });
  }

  /**
   * The comparison with 0 binds tighter than `!==`, so this compares "is a refund now" with "was a
   * refund before". Going from 50 to -20 gives true; going from 50 to 0 gives false, because 0 and
   * a missing amount count as not negative.
   */
  hasAmountSignChanged(): boolean {
    return this.isRefund() !== (this.mainLine.oldAmount ?? 0) < 0;
  }

  /**
   * The comparison is exact, so it relies on `totalOfLines` giving a total without decimal
   * residue. A null main amount matches no total.
   */
  isAccountancyWritingBalanced(): boolean {
    return this.mainLine.amount === totalOfLines(this.breakdowns);
  }

  uiIsReferenceVisible(): boolean {
    return this.model.PaymentMode === ePaymentMode.Check;
  }

  uiIsInfosVisible(): boolean {
    return !this.model.isNew() && !this.model.isGuide;
  }

  uiIsValidated(): boolean {
    return this.model.IsValidated;
  }

  uiIsDeposited(): boolean {
    return this.model.IsDeposited;
  }

  uiIsReconciled(): boolean {
    return this.model.IsReconciled;
  }

  uiIsNotValidated(): boolean {
    return !this.uiIsValidated();
  }

  uiIsNotDeposited(): boolean {
    return !this.uiIsDeposited();
  }

  uiIsNotReconciled(): boolean {
    return !this.uiIsReconciled();
  }

  /**
   * The common lock: the amount, the payment mode and the account all stay disabled once either
   * state holds.
   */
  uiIsDepositedOrReconciled(): boolean {
    return this.uiIsDeposited() || this.uiIsReconciled();
  }

  uiIsPaymentModeSelected(): boolean {
    return this.model.PaymentMode != null;
  }

  uiIsNtbAmountDisabled(): boolean {
    return this.uiIsDepositedOrReconciled();
  }

  uiIsDdlPaymentModeDisabled(): boolean {
    return this.uiIsDepositedOrReconciled();
  }

  /**
   * The account also waits for a payment mode, because the mode determines which type of treasury
   * account is valid.
   */
  uiIsCbFiscalYearAccountDisabled(): boolean {
    return this.uiIsDepositedOrReconciled() || !this.uiIsPaymentModeSelected();
  }

  uiGetValidationTitle(): string {
    return validationTitle(this.model);
  }

  uiGetDepositTitle(): string {
    return this.uiIsDeposited() ? "Déposée" : "Non déposée";
  }

  uiGetReconciliationTitle(): string {
    return reconciliationTitle(this.model);
  }

  /**
   * Call it only when `uiIsDepositedOrReconciled()` is true, since it throws when neither state
   * holds. With both states, the message ends in "déposée et rapprochée".
   */
  uiGetDisablingReason(): string {
    const states = [this.uiIsDeposited() && "déposée", this.uiIsReconciled() && "rapprochée"].filter(Boolean);
    if (states.length === 0) {
      throw new InvalidOperationException("Impossible de déterminer la raison de la désactivation du champ !");
    }
    return `Modification impossible : la ${this.getEditableObjectName()} a été ${states.join(" et ")}`;
  }

  rebuildModel(): void {
    joinLines(this.model, this.mainLine, this.breakdowns);
  }

  /** A negative amount gives back what was received, or gets back what was paid. */
  protected isRefund(): boolean {
    return (amountOf(this.mainLine) ?? 0) < 0;
  }

  /** A main amount of 0 passes, since the breakdown lines may cancel each other out. */
  protected getChecks(): Check[] {
    // A guide is a template that may be incomplete, so it gets no checks at all.
    if (this.model.isGuide) return [];
    const { mainLine, breakdowns } = this;
    return [
      ...dateChecks(mainLine),
      refuseIf(
        () => !Dates.isBetween(mainLine.WritingDate, null, mainLine.DepositDate),
        WRITING_DATE,
        "La date renseignée est supérieure à celle de son dépôt.",
        "Date invalide",
      ),
      amountCheck(mainLine),
      ...this.treasuryChecks(),
      labelCheck(mainLine),
      anyBreakdownCheck(breakdowns, "Ligne de ventilation requise"),
      ...breakdownChecks(breakdowns),
      balanceCheck(this),
    ];
  }

  /**
   * Not part of the common list: a subclass adds it and passes the condition under which a typed
   * name is needed. The condition is evaluated when the check runs, and an empty name counts as
   * missing.
   */
  protected payerNameCheck(isNameNeeded: () => boolean): Check {
    const isMissing = () => isNameNeeded() && !this.model.PayerName;
    return refuseIf(isMissing, PAYER_NAME, "Le payeur doit être renseigné.", "Payeur requis");
  }

  private treasuryChecks(): Check[] {
    const { mainLine } = this;
    // The mode is read once, when the list is built, whereas the account and the sign of the
    // amount are read when a check runs. The list therefore has to be rebuilt after the mode
    // changes.
    const mode = this.model.PaymentMode;
    return [
      refuseIf(() => mode == null, PAYMENT_MODE, "Le mode de paiement doit être renseigné.", "Mode de paiement requis"),
      refuseIf(
        () => mainLine.FiscalYearAccountId == null,
        FISCAL_YEAR_ACCOUNT_ID,
        "Le compte doit être renseigné.",
        "Compte requis",
      ),
      refuseIf(
        () => !this.hasAccountOfType(mainLine, this.getTreasuryAccountType(mode, !this.isRefund())),
        FISCAL_YEAR_ACCOUNT_ID,
        "Le compte sélectionné est incompatible avec le mode de paiement sélectionné.",
        "Compte invalide",
      ),
    ];
  }

  private defaultBreakdownAccountId(): string | null {
    // A marked account wins whoever the payer is. Failing that, the first account of the default
    // type is proposed, but just for the payer types in `paysForCare`. If neither search finds an
    // account, the result is null and the user has to choose.
    const marked = this.accountsOf(this.getBreakdownAccountTypes()).find((account) => account.IsDefaultAccount);
    const [usual] = paysForCare(this.model.PayerType) ? this.accountsOf([this.getBreakdownDefaultAccountType()]) : [];
    return (marked ?? usual)?.Id ?? null;
  }
}
