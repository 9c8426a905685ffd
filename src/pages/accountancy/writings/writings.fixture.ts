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

/** The writing as the server receives it. */
export const sentWriting = ({ model }: EditAccountancyWritingViewModel) =>
  JSON.parse(JSON.stringify(model, (_name, value) => value?.jsonReplacer?.() ?? value));

const identity = (name: string) => ({ Id: name, TimeStampDatas: "v1" });

/** A guide as the server sends it: without dates and amounts. Its arrival side only counts for a movement. */
export const storedGuide = (...accounts: [main: string, breakdown: string, arrival: string]) => {
  const writing = (name: string, ids: string[]) => ({
    ...identity(name),
    AccountancyWritingLines: ids.map((id, index) => ({
      ...storedLine(index + 1, id, null, null),
      ...identity(`${name} ${index + 1}`),
      AccountancyWritingId: name,
      WritingDate: null,
    })),
  });
  const [main, breakdown, arrival] = accounts;
  const target = writing("arrival", [arrival, breakdown]);
  return {
    ...writing("guide", [main, breakdown]),
    GuideName: "Loyer",
    InternalTransferTargetAccountancyWriting: target,
    InternalTransferTargetAccountancyWritingId: target.Id,
  };
};

/** The record that a page opens for a copy: it has only cleared the identity of the writing itself. */
export const copyOf = (writing: ReturnType<typeof storedGuide>) => ({
  ...writing,
  Id: null,
  TimeStampDatas: null,
  GuideName: null,
});

/** Every identity in a sent writing. */
export const identitiesIn = (sent: object): string[] =>
  Object.entries(sent).flatMap(([name, value]) => {
    if (value && typeof value === "object") return identitiesIn(value);
    return /^(Id|TimeStampDatas|.*AccountancyWritingId)$/.test(name) && value ? [`${name} ${value}`] : [];
  });
