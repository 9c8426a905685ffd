/*
 * Edits a movement of money between two treasury accounts as a pair of writings: `model` for the
 * departure, and the arrival writing nested inside it. The constructor splits each writing into a
 * main line and breakdown lines, the other methods read or change those lines, and `rebuildModel`
 * joins them back into both writings. The movement's type selects the account types expected at
 * both ends. A line carries a signed `amount` beside its debit and credit, so a line built from
 * debit and credit needs its `amount` derived, and an edited `amount` has to be stored back.
 */
import { eAccountancyWritingMainType } from "../../../codes/accountancy/eAccountancyWritingMainType.js";
import { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { ePayerType } from "../../../codes/accountancy/payments/ePayerType.js";
import { eEditableListAction } from "../../../codes/dialogs/eEditableListAction.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { required } from "../../../foundation/objects/required.js";
import { AccountancyWriting } from "../../../records/accountancy/AccountancyWriting.js";
import type { Check, ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { EditAccountancyWritingViewModel } from "./EditAccountancyWritingViewModel.js";
import { movementChecks } from "./movementChecks.js";
import * as movementForm from "./movementForm.js";
import {
  joinLines,
  type Line,
  newLine,
  type ObservableLine,
  positiveSideOf,
  splitLines,
  startLines,
  storeSignedAmount,
  toSignedAmount,
  totalOfLines,
} from "./writingLines.js";

/** A received cheque, described by the writing that recorded it. */
export interface ReceivedCheck {
  Id: string;
  AccountancyWritingType: eAccountancyWritingType;
  Number: number | null;
  Reference: string | null;
  IsValidated: boolean;
  PayerName: string | null;
  Amount: number;
}

const { BankTreasury, CashTreasury, CheckTreasury, Unknown } = eAccountType;

/**
 * One row gives both ends of a movement: a cheque deposit leaves `CheckTreasury` and reaches
 * `BankTreasury`. `Undefined` needs its own row because `validateInputs` can give that type to a
 * guide; both ends are then `Unknown`.
 */
const treasuryTypesOf = chooseBy<eAccountancyWritingType, { departure: eAccountType; arrival: eAccountType }>(
  "KelmEnums.Compta.eAccountancyWritingType",
  {
    [eAccountancyWritingType.CheckDeposit]: { departure: CheckTreasury, arrival: BankTreasury },
    [eAccountancyWritingType.CashDeposit]: { departure: CashTreasury, arrival: BankTreasury },
    [eAccountancyWritingType.BankTransfer]: { departure: BankTreasury, arrival: BankTreasury },
    [eAccountancyWritingType.CashWithdrawal]: { departure: BankTreasury, arrival: CashTreasury },
    [eAccountancyWritingType.Undefined]: { departure: Unknown, arrival: Unknown },
  },
);

/**
 * Money moved between two treasury accounts. It takes two writings, which meet on an internal-transfer account:
 * the edited one, where the money departs, and the one that it holds, where the money arrives.
 */
export class EditFinancialMovementViewModel extends WithOperations(EditAccountancyWritingViewModel, movementForm) {
  /**
   * Entries that end in "()" name methods, the others name fields. They are plain strings, so
   * renaming a member means changing its entry too.
   */
  static readonly properties = {
    DEPARTURE_MAIN_LINE: "departureMainLine",
    ARRIVAL_MAIN_LINE: "arrivalMainLine",
    BREAKDOWNS: "breakdowns",
    ARRIVAL_BREAKDOWNS: "arrivalBreakdowns",
    UI_IS_AMOUNT_INPUTABLE: "uiIsAmountInputable()",
    UI_IS_CB_DEPARTURE_FISCAL_YEAR_ACCOUNT_DISABLED: "uiIsCbDepartureFiscalYearAccountDisabled()",
    UI_IS_CB_ARRIVAL_FISCAL_YEAR_ACCOUNT_DISABLED: "uiIsCbArrivalFiscalYearAccountDisabled()",
    UI_IS_BREAKDOWNS_FIELDSET_VISIBLE: "uiIsBreakdownsFieldsetVisible()",
    UI_GET_BREAKDOWNS_FIELDSET_TITLE: "uiGetBreakdownsFieldsetTitle()",
    UI_IS_ADD_BREAKDOWN_BUTTON_VISIBLE: "uiIsAddBreakdownButtonVisible()",
    UI_GET_TITLE: "uiGetTitle()",
  } as const;

  departureMainLine: ObservableLine;
  /** The page or the server fills the arrival lines; only this one's account is checked here. */
  arrivalMainLine: ObservableLine;
  /**
   * No method of this class adds to these lines; they are kept from the constructor's split so
   * that `rebuildModel` can join them back into the arrival writing.
   */
  arrivalBreakdowns: Line[];

  constructor(writing: object | null, editMode: eEditableListAction, isGuide = false) {
    super(writing, editMode, isGuide);
    const isNew = editMode === eEditableListAction.New;
    if (isNew) {
      // The arrival writing must exist before the loop below and `startLines` or `splitLines` run,
      // because `getArrivalWriting` requires it. Both writings then get the payer type `None`,
      // since no payer takes part in a transfer.
      this.model.InternalTransferTargetAccountancyWriting = toObservable(new AccountancyWriting());
      for (const side of [this.model, this.getArrivalWriting()]) side.PayerType = ePayerType.None;
    }
    [this.departureMainLine, this.breakdowns] = isNew ? startLines() : splitLines(this.model);
    [this.arrivalMainLine, this.arrivalBreakdowns] = isNew ? startLines() : splitLines(this.getArrivalWriting());
  }

  getArrivalWriting(): AccountancyWriting {
    return required(this.model, "InternalTransferTargetAccountancyWriting");
  }

  isCheckDeposit(): boolean {
    return this.model.AccountancyWritingType === eAccountancyWritingType.CheckDeposit;
  }

  /**
   * The new line takes its label from the given main line but its date from the caller, whereas
   * `addBreakdown` uses the departure line's date.
   */
  addBreakdownWithAccountancyWritingLine(mainLine: Line, writingDate: Date | null): Line {
    return this.appendStoredLine({ ...counterpartOf(mainLine), WritingDate: writingDate });
  }

  getAccountancyWritingMainType(): eAccountancyWritingMainType {
    return eAccountancyWritingMainType.FinancialMovement;
  }

  /**
   * A new movement starts without a type, because several types share this editor and the choice
   * decides the accounts at both ends.
   */
  getNewAccountancyWritingType(): null {
    return null;
  }

  /** The rule of the departure writing; the arrival lines show no amounts. */
  getDisplayedAmountCore(line: Line): number {
    return toSignedAmount(line, positiveSideOf(line, "credit"));
  }

  getBreakdownAccountTypes(): eAccountType[] {
    return [eAccountType.InternalTransfer];
  }

  /** A deposit has one line for each cheque; any other movement has one that mirrors its main line. */
  addBreakdown(check?: ReceivedCheck | null): Line {
    // Date and account are settled first because both kinds of line use them. The account is the
    // sole eligible one, if there is such an account.
    const { WritingDate } = this.departureMainLine;
    const FiscalYearAccountId = this.onlyBreakdownAccountId();
    if (!check)
      return this.appendStoredLine({ ...counterpartOf(this.departureMainLine), WritingDate, FiscalYearAccountId });
    // Numbering starts at 2 after the main line, so a third cheque gets 2 + 2 = 4. The cheque's
    // amount is a debit, opposite the credit on the departure account. When there is no sole
    // account, the line reuses the previous line's, and the first line is left with null. The
    // `CheckAccountancyWriting...` fields keep the link to the writing that recorded the cheque.
    return this.appendStoredLine({
      LineNumber: this.breakdowns.length + 2,
      WritingDate,
      Entitled: check.PayerName,
      DebitAmount: check.Amount,
      CreditAmount: 0,
      FiscalYearAccountId: FiscalYearAccountId ?? this.breakdowns.at(-1)?.FiscalYearAccountId ?? null,
      CheckAccountancyWritingId: check.Id,
      CheckAccountancyWritingType: check.AccountancyWritingType,
      CheckAccountancyWritingNumber: check.Number,
      CheckAccountancyWritingReference: check.Reference,
      CheckAccountancyWritingIsValidated: check.IsValidated,
    });
  }

  /**
   * Covers the departure writing alone. A main amount that is still null equals no total, so it
   * counts as unbalanced.
   */
  isAccountancyWritingBalanced(): boolean {
    return this.departureMainLine.amount === totalOfLines(this.breakdowns);
  }

  rebuildModel(): void {
    joinLines(this.model, this.departureMainLine, this.breakdowns);
    joinLines(this.getArrivalWriting(), this.arrivalMainLine, this.arrivalBreakdowns);
  }

  /** A positive amount credits the departure account and debits the arrival account. */
  setCreditAndDebitAmount(line: Line, isDeparture: boolean): void {
    storeSignedAmount(line, positiveSideOf(line, isDeparture ? "credit" : "debit"));
  }

  /**
   * Shows both numbers or nothing: 12 and 13 give "12/13", while a missing arrival writing or a
   * null number on either side gives null.
   */
  override getNumber(): string | null {
    const { Number: departure, InternalTransferTargetAccountancyWriting: arrival } = this.getNumberedWriting();
    const numbers = [departure, arrival?.Number];
    return numbers.every((number) => number != null) ? numbers.join("/") : null;
  }

  /**
   * The default applies when the argument is omitted or undefined; an explicit null goes to the
   * table as it is.
   */
  getDepartureTreasuryAccountType(type = this.model.AccountancyWritingType): eAccountType {
    return treasuryTypesOf(type).departure;
  }

  getArrivalTreasuryAccountType(type = this.model.AccountancyWritingType): eAccountType {
    return treasuryTypesOf(type).arrival;
  }

  /** A guide may leave the type to whoever uses it, but a stored writing always has one. */
  override validateInputs(callback: ValidateCallback): void {
    // The type has to be filled in before the inherited validation runs, so that what is validated
    // already carries it.
    if (this.model.isGuide && this.model.AccountancyWritingType == null) {
      this.setModel("AccountancyWritingType", eAccountancyWritingType.Undefined);
    }
    super.validateInputs(callback);
  }

  protected getChecks(): Check[] {
    return this.model.isGuide ? [] : movementChecks(this);
  }

  /** For a line that is given by its debit and its credit. */
  private appendStoredLine(values: Partial<Line>): Line {
    // `getDisplayedAmount` needs a whole line, so a temporary one is made from the partial values.
    // The derived `amount` comes after the spread and therefore replaces any `amount` in `values`.
    return this.appendBreakdown({ ...values, amount: this.getDisplayedAmount(newLine(values)) });
  }
}

/**
 * Swaps the two sides so that the pair balances: a main line that credits 100 and debits 0 gives a
 * line that debits 100 and credits 0.
 */
const counterpartOf = ({ Entitled, DebitAmount, CreditAmount }: Line): Partial<Line> => ({
  LineNumber: 2,
  Entitled,
  CreditAmount: DebitAmount,
  DebitAmount: CreditAmount,
});
