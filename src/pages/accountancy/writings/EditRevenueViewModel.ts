/*
 * Supplies the rules for money received to the shared revenue and expense editor. Two lookup
 * tables drive it: one turns the payment mode and the sign of the amount into a treasury account
 * type, the other tells whether the payer's name must be typed. The base class calls the overrides
 * while it converts amounts, proposes breakdown accounts and builds its checks; this class then
 * appends its own checks on the payer.
 */
import { eAccountancyWritingMainType } from "../../../codes/accountancy/eAccountancyWritingMainType.js";
import { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { ePayerType } from "../../../codes/accountancy/payments/ePayerType.js";
import { ePaymentMode } from "../../../codes/accountancy/payments/ePaymentMode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { AccountancyWriting } from "../../../records/accountancy/AccountancyWriting.js";
import type { Check } from "../../../services/popups/inputsValidation.js";
import { refuseIf } from "../refuseIf.js";
import { EditRevenueOrExpenseViewModel } from "./EditRevenueOrExpenseViewModel.js";
import type { Side } from "./writingLines.js";

/**
 * The sign changes the answer for cheques alone; the other modes ignore it.
 */
const treasuryTypeOf = chooseBy<ePaymentMode, eAccountType, [isPositive: boolean]>("KelmEnums.Compta.ePaymentMode", {
  [ePaymentMode.Cash]: eAccountType.CashTreasury,
  // A cheque that comes in waits for its deposit; one that the practice writes draws on the bank.
  [ePaymentMode.Check]: (isPositive) => (isPositive ? eAccountType.CheckTreasury : eAccountType.BankTreasury),
  [ePaymentMode.Private]: eAccountType.PrivateRevenueTreasury,
  [ePaymentMode.CreditCard]: eAccountType.BankTreasury,
  [ePaymentMode.Transfer]: eAccountType.BankTreasury,
});

/** A payer who is chosen from a list needs no typed name. */
const needsPayerName = chooseBy<ePayerType, boolean, [writing: AccountancyWriting]>(
  "KelmEnums.Compta.ePayerType",
  {
    [ePayerType.Other]: true,
    // For the four payer types below, a name has to be typed just when no record was picked, that
    // is, when the matching id is missing. Each type looks at its own id, so an id left over from
    // another payer type does not count.
    [ePayerType.Patient]: (writing) => Guid.isNullOrEmpty(writing.PayerPatientId),
    [ePayerType.Amo]: (writing) => Guid.isNullOrEmpty(writing.PayerAmoId),
    [ePayerType.Amc]: (writing) => Guid.isNullOrEmpty(writing.PayerAmcId),
    [ePayerType.HadSsiad]: (writing) => Guid.isNullOrEmpty(writing.PayerPrescriberId),
  },
  false,
);

/** Money received, which debits its treasury account. */
export class EditRevenueViewModel extends EditRevenueOrExpenseViewModel {
  getAccountancyWritingMainType(): eAccountancyWritingMainType {
    return eAccountancyWritingMainType.Revenue;
  }

  getNewAccountancyWritingType(): eAccountancyWritingType {
    return eAccountancyWritingType.Inflow;
  }

  getTreasuryAccountType(paymentMode: ePaymentMode | null, positiveAmount: boolean): eAccountType {
    return treasuryTypeOf(paymentMode, positiveAmount);
  }

  /**
   * These types limit the search for an account to propose, not the user's choice, since the base
   * class offers every account. The default type below is one of them.
   */
  getBreakdownAccountTypes(): eAccountType[] {
    return [
      eAccountType.BreakdownRevenue,
      eAccountType.BreakdownRevenueExpenseBalanceSheet,
      eAccountType.BreakdownRevenueExpenseOwner,
      eAccountType.BreakdownRevenueExpensePatrimonial,
    ];
  }

  getBreakdownDefaultAccountType(): eAccountType {
    return eAccountType.BreakdownRevenue;
  }

  uiIsPayerTypeVisible(): boolean {
    return true;
  }

  /**
   * Must agree with `needsPayerName`: wherever that table can demand a name, the field has to be
   * visible, or the user could not correct the refusal. `None` falls under the table's default of
   * false, so its field can stay hidden.
   */
  uiIsPayerNameVisible(): boolean {
    return this.model.PayerType != null && this.model.PayerType !== ePayerType.None;
  }

  uiIsTbPayerNameDisabled(): boolean {
    return false;
  }

  /** The insurer's return gives the voucher. */
  uiIsVoucherDisabled(): boolean {
    return this.mainLine.SvRspId != null;
  }

  uiGetVoucherLabel(): string {
    return "Bordereau";
  }

  /**
   * Receiving 80 debits the treasury account by 80; a refund of -20 credits it by 20.
   */
  protected getMainLineSide(): Side {
    return "debit";
  }

  protected override getChecks(): Check[] {
    const { model } = this;
    // The inherited list is already empty for a guide, but the two payer checks added below would
    // still apply without this early return.
    if (model.isGuide) return [];
    return [
      ...super.getChecks(),
      refuseIf(
        () => model.PayerType == null,
        AccountancyWriting.properties.PAYER_TYPE,
        "Le type de payeur doit être renseigné.",
        "Type de payeur requis",
      ),
      this.payerNameCheck(() => needsPayerName(model.PayerType, model)),
    ];
  }
}
