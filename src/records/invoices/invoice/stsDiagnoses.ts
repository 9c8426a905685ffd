/*
 * Reads and removes the diagnoses that the STS give on an invoice and its lines, and derives from
 * them a call reason, a state and a text. A diagnosis sits in `stsDiag`, on the invoice or on a
 * line, and `stsBuffer` has its own list of groups. Functions with an optional `line` deal with
 * that line, or with the invoice when it is null. The call reason relies on `savedStsDiag`
 * instead, which removal doesn't assign.
 */
import { StsApiCallReason } from "../../../codes/amcPhase/StsApiCallReason.js";
import { StsDiaLevel, StsDiaLevelHelper } from "../../../codes/amcPhase/StsDiaLevel.js";
import { StsResultState } from "../../../codes/amcPhase/StsResultState.js";
import { max } from "../../../foundation/lists/ordering.js";
import { all } from "../../../foundation/lists/querying.js";
import type { StsDiagnosisInfos } from "../../../rules/amc/sts/StsDiagnosisInfos.js";
import { engine, globals } from "../../../shared.js";
import type { Group3750 } from "../../groups/sts/Group3750.js";
import { STSDiagnosis } from "../../groups/sts/STSDiagnosis.js";
import type { InvoiceObject } from "../InvoiceObject.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import type { Invoice } from "./Invoice.js";

type Diagnosis = STSDiagnosis | null | undefined;

const isBlocking = (diagnosis: Diagnosis) => StsDiaLevelHelper.isBlockingLevel(diagnosis?.level);

/** The STS must know that their last answer was a refusal, even once the user has dealt with it. */
export function getStsCallReason(this: Invoice, line: InvoiceItem | null = null): StsApiCallReason {
  // Without a line, one refused line is enough for the whole invoice to count as failed. With a
  // line, a refusal on the invoice itself is ignored.
  const concerned: readonly InvoiceObject[] = line ? [line] : [this, ...this.InvoiceItems];
  const hasFailed = concerned.some(({ savedStsDiag }) => isBlocking(savedStsDiag));
  return hasFailed ? StsApiCallReason.AfterFailure : StsApiCallReason.FirstCall;
}

/** Removes the diagnoses of one code, or all of them. */
export function removeStsDiag(this: Invoice, line: InvoiceItem | null = null, code: string | null = null): void {
  // Gives null and not an empty list when nothing remains, so that no diagnosis without groups is
  // built. From groups A, B, A, the code A leaves B; a null code leaves nothing.
  const others = (groups: readonly Group3750[] | null | undefined) => {
    const kept = code == null ? [] : (groups ?? []).filter((group) => group.getStsDiagCode() !== code);
    return kept.length ? kept : null;
  };
  const target = line ?? this;
  const kept = others(target.stsDiag?.groups3750);
  // A new diagnosis, because the saved one is the same object.
  target.stsDiag = kept && new STSDiagnosis(kept);
  // The buffer's list is filtered in the same way, or the removed groups would remain there.
  if (target.stsBuffer) target.stsBuffer.G3750 = others(target.stsBuffer.G3750);
}

export function removeAllStsDiag(this: Invoice): void {
  // `removeStsDiag` handles a single target, so clearing the invoice alone would leave the
  // diagnoses of its lines.
  for (const line of this.InvoiceItems) this.removeStsDiag(line);
  this.removeStsDiag();
}

export function isBlockingStsDiagnosisOnAllInvoiceItems(this: Invoice): boolean {
  return all(this.InvoiceItems, ({ stsDiag }) => isBlocking(stsDiag));
}

export function getInvoiceItemsHighestLevelStsDiag(this: Invoice): STSDiagnosis | null {
  return findWorstLine(this)?.stsDiag ?? null;
}

/** The invoice's own diagnosis, or else the most serious of its lines. */
export function getStsDiagnosisInfos(this: Invoice): StsDiagnosisInfos | null {
  // The invoice's own diagnosis hides those of the lines, even a more serious one.
  if (this.stsDiag) return new engine.StsDiagnosisInfos(this);
  const line = findWorstLine(this);
  return line?.stsDiag ? new engine.StsDiagnosisInfos(this, line) : null;
}

export function getStsResultState(this: Invoice, line: InvoiceItem | null = null): StsResultState {
  if (!this.isAmcPricingBySts()) return StsResultState.None;
  const diagnosis = (line ?? this).getStsDiagnosis();
  // A diagnosis is tested before the execution flag: a pricing that ran but was refused must not
  // read as `Ok`.
  if (diagnosis) return StsDiaLevelHelper.toStsResultState(diagnosis.level);
  // An invoice paid in full by the AMO leaves nothing to price. A line asked about on its own
  // skips this test.
  if (!line && this.isAmoParticipationFull()) return StsResultState.None;
  return this.isStsPricingExecuted() ? StsResultState.Ok : StsResultState.ToExecute;
}

/** For the list of invoices, where each line shows its own. */
export function getStsResultInfos(this: Invoice, line: InvoiceItem | null = null): string {
  const group = (line ?? this).stsDiag?.getLevelFirstGroup3750();
  if (!group) return "";
  if (group.getStsDiagLevel() === StsDiaLevel.Comment && !globals.KelmConfig.stsParams.IsStsCommentVisible) return "";
  // With an empty solution, `&&` returns the empty string itself, so the arrow isn't written
  // either.
  const solution = group.getStsDiagSolution() && ` ==> ${group.getStsDiagSolution()}`;
  return `Diagnostic STS n° ${group.getStsDiagCode()} (module ${group.getStsDiagModuleName()}) ==> ${group.getStsDiagMessage()}${solution}`;
}

function findWorstLine({ InvoiceItems }: Invoice): InvoiceItem | undefined {
  // Lines without a diagnosis count as `None`. If none has one, the first line is still found,
  // which is why the callers check `stsDiag` again.
  const levelOf = (line: InvoiceItem) => line.stsDiag?.level ?? StsDiaLevel.None;
  const highest = max(InvoiceItems, levelOf);
  // On a tie, the first line in the invoice's order wins.
  return InvoiceItems.find((line) => levelOf(line) === highest);
}
