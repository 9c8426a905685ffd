/*
 * Keeps the cheques offered for a deposit, with its date and account, as observable values and
 * totals the ticked ones as currency text.
 */
import { toObservable } from "../../../foundation/model/Observable.js";
import { toCurrencyFormat } from "../../../foundation/texts/amounts.js";
import { ObservableObject } from "../../../platform/ObservableObject.js";
import type { FiscalYearAccountDescription } from "../../../records/accountancy/FiscalYearAccountDescription.js";
import { totalOf } from "../amounts.js";

/** The popup in which the user ticks the cheques of a deposit. */
export class AddChecksViewModel extends ObservableObject {
  static readonly properties = {
    ITEMS: "items",
    CHECK_DEPOSIT_WRITING_DATE: "checkDepositWritingDate",
    FISCAL_YEAR_ACCOUNT: "fiscalYearAccount",
  } as const;

  items: { isChecked?: boolean; Amount: number }[] = [];
  checkDepositWritingDate: Date | null = null;
  fiscalYearAccount: FiscalYearAccountDescription | null = null;

  constructor(
    values: Partial<Pick<AddChecksViewModel, "items" | "checkDepositWritingDate" | "fiscalYearAccount">> = {},
  ) {
    super();
    // Runs after the field defaults are set, so the given values replace them and an omitted one
    // keeps its default, such as the empty list.
    Object.assign(this, toObservable(values));
  }

  uiGetSelectedChecksSum(): string {
    // An item without `isChecked` counts as unticked: of a ticked 30 and an untouched 20, only 30
    // is totalled.
    const selected = this.items.filter((item) => item.isChecked);
    return toCurrencyFormat(totalOf(selected, (item) => item.Amount));
  }
}
