import { CdcSvRuleApplyResult } from "../../../../codes/amo/CdcSvRuleApplyResult.js";
import { chooseBy } from "../../../../foundation/enums/chooseBy.js";
import { remove } from "../../../../foundation/lists/editing.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import type { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import type { CdcSvRuleException } from "../../../../records/ruleFailures/CdcSvRuleException.js";
import type { Control } from "../Control.js";

const { Cancelled, RetryThisInvoice } = CdcSvRuleApplyResult;

const applyAnswer = chooseBy<DialogResult, unknown, [control: Control]>("KelmEnums.DialogResult", {
  [DialogResult.Ignore]: ({ invoice, tables }: Control) => {
    invoice.ignoreAmoSupportFromADRi(tables.amoCodificationManager);
    // A later pass of the phase then doesn't ask again.
    invoice.ignoreADRiDatas = true;
  },
  [DialogResult.Yes]: ({ invoice }: Control) => {
    invoice.amoRightsForcing = true;
  },
  [DialogResult.Ok]: ({ invoice }: Control) => {
    invoice.AmoPayingThird = false;
  },
  // The run goes on with the invoice that takes its place.
  [DialogResult.No]: ({ invoice, schema }: Control) => remove(schema._invoices, invoice),
});

/** The action of a failure about the AMO rights. An answer that is given in advance holds for this invoice alone. */
export const askForIncompatibleAmoDatasAction =
  (control: Control, box: MessageBoxInfo, questionId: string, givenAnswer: DialogResult | null) =>
  (failure: CdcSvRuleException): void => {
    const { schema } = control;
    const follow = (answer: DialogResult) => {
      if (answer === DialogResult.Cancel) return schema._ManageCdcSvRuleApplyResult(Cancelled, failure);
      applyAnswer(answer, control);
      if (givenAnswer === null) schema._saveQuestionResult(questionId, answer);
      schema._ManageCdcSvRuleApplyResult(RetryThisInvoice, failure);
    };
    const known = givenAnswer ?? schema._getQuestionResult(questionId);
    if (known === null) schema._askQuestion(failure, box.dialogResultTextButtons ?? [], follow);
    else follow(known);
  };
