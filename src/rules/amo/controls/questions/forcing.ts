import { CdcSvRuleApplyResult } from "../../../../codes/amo/CdcSvRuleApplyResult.js";
import { ForcageIndic3 } from "../../../../codes/invoices/ForcageIndic3.js";
import { InvalidEnumException } from "../../../../foundation/exceptions/InvalidEnumException.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import type { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import { CdcSvRuleException } from "../../../../records/ruleFailures/CdcSvRuleException.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { giveUpButton, goOnButton } from "../../loop/answerButtons.js";
import type { LineControl } from "../Control.js";

const { Yes, No } = DialogResult;
const { RetryThisInvoiceItem, Stopped } = CdcSvRuleApplyResult;

export const acceptForcingButton = goOnButton("Forcer cette règle", Yes);
export const refuseForcingButton = giveUpButton("Arrêter", No);

export interface Conflict {
  readonly ruleName: string;
  readonly message: string;
  /** A forcing that was accepted under one of these keys holds for the rest of the run. */
  readonly questionIds: readonly string[];
}

/** The insurer is told of an act that rests on a row which SESAM-Vitale hasn't published. */
export function forceUnlessPublished(line: InvoiceItem, row: { IsCdcSv: boolean } | null): void {
  if (!row?.IsCdcSv) line.setAmoForcing_3(ForcageIndic3.C);
}

/** Returns, with the act forced, if the user has accepted this conflict before. */
export function askForAllowanceForcing(
  control: LineControl,
  conflict: Conflict,
  code: ForcageIndic3 = ForcageIndic3.C,
): void {
  const isAccepted = conflict.questionIds.some((id) => control.schema._getQuestionResult(id) === Yes);
  if (!isAccepted) throw forcingFailure(control, conflict, code);
  control.line.setAmoForcing_3(code);
}

/** Without a code the user can only stop. The empty code is one: it forces the rule and tells the insurer nothing. */
export function forcingFailure(
  { schema, invoice, line }: LineControl,
  { ruleName, message, questionIds }: Conflict,
  code: ForcageIndic3 | null,
): CdcSvRuleException {
  const buttons = code === null ? [refuseForcingButton] : [acceptForcingButton, refuseForcingButton];
  return build(CdcSvRuleException, invoice, line, ruleName, message, null, (failure) =>
    schema._askQuestion(failure, buttons, (answer) => {
      if (answer !== Yes && answer !== No) throw new InvalidEnumException("KelmEnums.DialogResult", answer);
      for (const id of questionIds) schema._saveQuestionResult(id, answer);
      const isForced = answer === Yes && code !== null;
      if (isForced) line.setAmoForcing_3(code);
      schema._ManageCdcSvRuleApplyResult(isForced ? RetryThisInvoiceItem : Stopped, failure);
    }),
  );
}
