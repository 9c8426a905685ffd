import * as Dates from "../../../foundation/dates/Dates.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { replace } from "../../../foundation/lists/editing.js";
import { single } from "../../../foundation/lists/elements.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import type { ObservableObject } from "../../../platform/ObservableObject.js";
import type { AccountancyWriting } from "../../../records/accountancy/AccountancyWriting.js";
import { AccountancyWritingLine } from "../../../records/accountancy/AccountancyWritingLine.js";
import { identifyAsNew } from "../../../records/core/identifyAsNew.js";
import { negate, totalOf } from "../amounts.js";

export type Line = AccountancyWritingLine;
export type ObservableLine = Line & ObservableObject;

/** The side of a line to which a positive amount goes. */
export type Side = "debit" | "credit";

export const newLine = (values: Partial<Line>): Line => Object.assign(new AccountancyWritingLine(), values);

/** The page writes the amount. What isn't a number counts as missing, or it would be stored without being summed. */
export const amountOf = ({ amount }: Line): number | null => (Number.isFinite(amount) ? amount : null);

export const totalOfLines = (lines: readonly Line[]): number => totalOf(lines, amountOf);

/** The breakdown lines balance the main line, so they take the other side. */
export function positiveSideOf(line: Line, mainLineSide: Side): Side {
  if (!line.isBreakdownLine()) return mainLineSide;
  return mainLineSide === "debit" ? "credit" : "debit";
}

export function toSignedAmount({ DebitAmount, CreditAmount }: Line, positiveSide: Side): number {
  const credited = DebitAmount != null && DebitAmount > 0 ? -DebitAmount : (CreditAmount ?? 0);
  return positiveSide === "credit" ? credited : negate(credited);
}

/** Only the debit and the credit travel. A missing amount is stored as 0. */
export function storeSignedAmount(line: Line, positiveSide: Side): void {
  const credited = positiveSide === "credit" ? (amountOf(line) ?? 0) : negate(amountOf(line));
  setPropertyValue(line, "CreditAmount", Math.max(credited, 0));
  setPropertyValue(line, "DebitAmount", Math.max(negate(credited), 0));
}

export type SplitLines = [mainLine: ObservableLine, breakdowns: Line[]];

export const startLines = (): SplitLines => [toObservable(newLine({ LineNumber: 1 })), toObservable<Line>([])];

/** A stored writing has exactly one main line. */
export function splitLines({ AccountancyWritingLines: lines }: AccountancyWriting): SplitLines {
  const mainLine = single(lines, (line) => !line.isBreakdownLine());
  return [toObservable(mainLine), toObservable(lines.filter((line) => line !== mainLine))];
}

/** Only the main line's date is typed and checked, and it is that of the whole writing. A guide has none. */
export function joinLines(writing: AccountancyWriting, mainLine: Line, breakdowns: readonly Line[]): void {
  const date = mainLine.WritingDate;
  if (!Dates.isNullOrEmpty(date)) for (const line of breakdowns) setPropertyValue(line, "WritingDate", date);
  setPropertyValue(writing, "AccountancyWritingLines", [mainLine, ...breakdowns]);
}

/** Makes a new writing of a stored one. */
export function detachFromOriginal(writing: AccountancyWriting): void {
  identifyAsNew(writing, null);
  detachParts(writing);
}

/** A line or an arrival side that kept its identity would be taken from the original. */
export function detachParts(writing: AccountancyWriting): void {
  const { AccountancyWritingLines: lines, InternalTransferTargetAccountancyWriting: arrival } = writing;
  for (const line of lines) {
    identifyAsNew(line, null);
    line.AccountancyWritingId = null;
  }
  if (arrival) detachFromOriginal(arrival);
}

/** What happened to the original didn't happen to its copy. The server numbers it. */
export function forgetHistory(writing: AccountancyWriting): void {
  const { AccountancyWritingLines: lines, InternalTransferTargetAccountancyWriting: arrival } = writing;
  Object.assign(writing, { Number: null, IsValidated: false, IsDeposited: false, IsReconciled: false });
  for (const line of lines) Object.assign(line, { DepositDate: null, SvRspId: null });
  if (lines.some(isCheque)) removeCheques(lines);
  if (arrival) forgetHistory(arrival);
}

const isCheque = (line: Line) => !Guid.isNullOrEmpty(line.CheckAccountancyWritingId);

/** A cheque is deposited once, and the amount of a deposit is that of its cheques. */
function removeCheques(lines: Line[]): void {
  replace(
    lines,
    lines.filter((line) => !isCheque(line)),
  );
  for (const line of lines) Object.assign(line, { DebitAmount: 0, CreditAmount: 0 });
}
