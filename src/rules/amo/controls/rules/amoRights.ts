/*
 * Stops an invoice when its AMO rights don't bear out the third paying or the work accident that
 * was entered. The message box helpers decide: no box means that the invoice passes, otherwise the
 * box gives the failure its title, message and buttons. The failure's action applies the user's
 * answer to the invoice and has it retried, or cancels.
 */
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import {
  getIncompatibleADRiAtDatasMessageBoxInfo,
  getNoVitaleADRiAmoRightsMessageBoxInfo,
} from "../../../../invoicing/helpers/rightsMessages/adriRights.js";
import { getObsoleteVitaleCardAmoRightsMessageBoxInfo } from "../../../../invoicing/helpers/rightsMessages/cardRights.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { CdcSvRuleException } from "../../../../records/ruleFailures/CdcSvRuleException.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import type { Control } from "../Control.js";
import { askForIncompatibleAmoDatasAction } from "../questions/incompatibleAmoDatas.js";
import { SharedQuestion } from "../questions/SharedQuestion.js";

/** The user may have chosen to do without the rights service while entering the prescription. */
const givenAnswer = (invoice: Invoice) =>
  invoice.isAmoSupportFromADRiUsable() && invoice.ignoreADRiDatas ? DialogResult.Ignore : null;

/** The AMO third paying rests on open rights. */
export function checkAmoThirdPayingRights(control: Control): void {
  const { invoice } = control;
  // The card is consulted only where the rights service can't be used. Each source has its own
  // question id, so an answer about one never settles the other.
  const [questionId, box] = invoice.isAmoSupportFromADRiUsable()
    ? [SharedQuestion.ADRiRights, getNoVitaleADRiAmoRightsMessageBoxInfo(invoice)]
    : [SharedQuestion.CardRights, getObsoleteVitaleCardAmoRightsMessageBoxInfo(invoice)];
  if (!box) return;
  // With the card the given answer is null, so a saved answer is used or the user is asked.
  const ask = askForIncompatibleAmoDatasAction(control, box, questionId, givenAnswer(invoice));
  throw build(CdcSvRulePrescriptionException, invoice, null, box.title, box.message, null, ask);
}

/** The rights service knows the fund that was entered for the work accident. */
export function checkADRiAtDatas(control: Control): void {
  const { invoice } = control;
  const box = getIncompatibleADRiAtDatasMessageBoxInfo(invoice);
  if (!box) return;
  // This id is separate from that of the rights, but a given `Ignore` answers both.
  const ask = askForIncompatibleAmoDatasAction(control, box, SharedQuestion.ADRiWorkAccident, givenAnswer(invoice));
  throw build(CdcSvRuleException, invoice, null, box.title, box.message, null, ask);
}
