/*
 * Settles what is particular to an outflow in the editor shared by revenues and expenses: the
 * accounts it may use, the side of its main line and the state of its payer and voucher fields.
 * The treasury account type follows from the payment mode and, for a cheque, from the sign of the
 * amount as well. Whether the writing is a refund decides both if the payer's name can be typed
 * and if it is checked.
 */
import { eAccountancyWritingMainType } from "../../../codes/accountancy/eAccountancyWritingMainType.js";
import { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { ePaymentMode } from "../../../codes/accountancy/payments/ePaymentMode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import type { Check } from "../../../services/popups/inputsValidation.js";
import { EditRevenueOrExpenseViewModel } from "./EditRevenueOrExpenseViewModel.js";
import type { Side } from "./writingLines.js";

/**
 * Only the cheque depends on the sign: one of 120 is drawn on the bank account, one of -120 goes
 * to the cheque account.
 */
const treasuryTypeOf = chooseBy<ePaymentMode, eAccountType, [isPositive: boolean]>("KelmEnums.Compta.ePaymentMode", {
  [ePaymentMode.Cash]: eAccountType.CashTreasury,
  // A refund arrives as a cheque that waits for its deposit.
  [ePaymentMode.Check]: (isPositive) => (isPositive ? eAccountType.BankTreasury : eAccountType.CheckTreasury),
  [ePaymentMode.Private]: eAccountType.PrivateExpenseTreasury,
  [ePaymentMode.CreditCard]: eAccountType.BankTreasury,
  [ePaymentMode.Transfer]: eAccountType.BankTreasury,
  [ePaymentMode.Tip]: eAccountType.BankTreasury,
  [ePaymentMode.Package]: eAccountType.PackageExpenseTreasury,
});

/** Money paid out, which credits its treasury account. Only a refund has a payer. */
export class EditExpenseViewModel extends EditRevenueOrExpenseViewModel {
  getAccountancyWritingMainType(): eAccountancyWritingMainType {
    return eAccountancyWritingMainType.Expense;
  }

  getNewAccountancyWritingType(): eAccountancyWritingType {
    return eAccountancyWritingType.Outflow;
  }

  getTreasuryAccountType(paymentMode: ePaymentMode | null, positiveAmount: boolean): eAccountType {
    return treasuryTypeOf(paymentMode, positiveAmount);
  }

  getBreakdownAccountTypes(): eAccountType[] {
    return [
      eAccountType.BreakdownExpense,
      eAccountType.BreakdownExpensePatrimonial,
      eAccountType.BreakdownRevenueExpenseBalanceSheet,
      eAccountType.BreakdownRevenueExpenseOwner,
      eAccountType.BreakdownRevenueExpensePatrimonial,
    ];
  }

  /**
   * Must remain one of the types in getBreakdownAccountTypes, or the default would be a type that
   * the breakdown doesn't accept.
   */
  getBreakdownDefaultAccountType(): eAccountType {
    return eAccountType.BreakdownExpense;
  }

  uiIsPayerTypeVisible(): boolean {
    return false;
  }

  uiIsPayerNameVisible(): boolean {
    return true;
  }

  /**
   * The field stays visible for an ordinary expense, but locked.
   */
  uiIsTbPayerNameDisabled(): boolean {
    return !this.isRefund();
  }

  uiIsVoucherDisabled(): boolean {
    return false;
  }

  uiGetVoucherLabel(): string {
    return "Pièce";
  }

  protected getMainLineSide(): Side {
    return "credit";
  }

  /**
   * The inherited checks come first, so their failures are reported before a missing name. The
   * condition mirrors uiIsTbPayerNameDisabled: a name is demanded only where it can be typed.
   */
  protected override getChecks(): Check[] {
    return [...super.getChecks(), this.payerNameCheck(() => this.isRefund())];
  }
}
