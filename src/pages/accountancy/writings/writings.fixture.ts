import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { FiscalYearAccountDescription } from "../../../records/accountancy/FiscalYearAccountDescription.js";
import type { EditAccountancyWritingViewModel } from "./EditAccountancyWritingViewModel.js";
import type { Line } from "./writingLines.js";

export const lastAfternoon = new Date(2021, 11, 31, 14);
export const nextYear = new Date(2022, 0, 1);

export const account = (Id: string, AccountType: eAccountType, IsDefaultAccount = false) =>
  buildWithProperties({ Id, AccountType, IsDefaultAccount }, FiscalYearAccountDescription);

export const chart = () => [
  account("bank", eAccountType.BankTreasury),
  account("cash", eAccountType.CashTreasury),
  account("cheques", eAccountType.CheckTreasury),
  account("fees", eAccountType.BreakdownRevenue),
  account("rent", eAccountType.BreakdownExpense),
  account("transfers", eAccountType.InternalTransfer),
];

/** The editor after its `load`. */
export const loaded = <Editor extends EditAccountancyWritingViewModel>(editor: Editor, accounts = chart()): Editor =>
  Object.assign(editor, { fiscalYearAccountComboBoxItems: accounts });

/** A line as the server sends it. */
export const storedLine = (
  LineNumber: number,
  FiscalYearAccountId: string,
  debit: number | null,
  credit: number | null,
) => ({
  LineNumber,
  FiscalYearAccountId,
  DebitAmount: debit,
  CreditAmount: credit,
  Entitled: "Libellé",
  WritingDate: lastAfternoon,
});

export const postingsOf = (lines: readonly Line[]) =>
  lines.map((line) => [line.LineNumber, line.DebitAmount, line.CreditAmount]);

export const amountsOf = (lines: readonly Line[]) => lines.map((line) => line.amount);
