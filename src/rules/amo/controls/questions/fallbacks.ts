/*
 * Builds rule failures that offer to make an invoice in another way: for another risk, on paper or
 * in the degraded mode. Each way pairs a question and its buttons with a change to the invoice.
 * Building the failure asks nothing; the offer is its action and runs once that is called with the
 * failure. It then looks for a choice already made, on the invoice or among the answers kept by
 * the schema, before it puts the question.
 */
import { CdcSvRuleApplyResult } from "../../../../codes/amo/CdcSvRuleApplyResult.js";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import type { IDialogResultTextButton } from "../../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { CdcSvRuleException } from "../../../../records/ruleFailures/CdcSvRuleException.js";
import { build } from "../../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { giveUpButton, goOnButton } from "../../loop/answerButtons.js";
import type { Control } from "../Control.js";
import { SharedQuestion } from "./SharedQuestion.js";

const { Yes, No } = DialogResult;
const { RetryThisInvoice, Stopped, Cancelled } = CdcSvRuleApplyResult;

/** Another way to make an invoice that its fund won't take as it is. */
interface Fallback {
  readonly questionId: number;
  readonly buttons: IDialogResultTextButton[];
  /** A run that was started in this mode takes it without asking. */
  readonly secureType?: SecureType;
  apply(invoice: Invoice): void;
}

export const diseaseRisk: Fallback = {
  questionId: SharedQuestion.DiseaseRiskType,
  buttons: [goOnButton("Etablir la facture pour le risque Maladie", Yes), giveUpButton("Arrêter", No)],
  apply: (invoice) => invoice.setRiskType(RiskType.Disease),
};

export const paperSheet: Fallback = {
  questionId: SharedQuestion.PaperSecureType,
  buttons: [goOnButton("Etablir une feuille de soins Papier", Yes), giveUpButton("Arrêter", No, true)],
  secureType: SecureType.Paper,
  apply: (invoice) => invoice.setRealSecureType(SecureType.Paper),
};

export const degradedMode: Fallback = {
  questionId: SharedQuestion.DegradedSecureType,
  buttons: [goOnButton("Etablir la facture en mode Dégradé", Yes), giveUpButton("Arrêter", No)],
  secureType: SecureType.SV_Degraded,
  apply: (invoice) => invoice.setRealSecureType(SecureType.SV_Degraded),
};

export const fallbackFailure = (
  control: Control,
  fallback: Fallback,
  ruleName: string,
  message: string,
  question: string | null,
): CdcSvRuleException =>
  build(CdcSvRulePrescriptionException, control.invoice, null, ruleName, message, question, (failure) =>
    offer(control, fallback, failure),
  );

function offer({ schema, invoice }: Control, fallback: Fallback, failure: CdcSvRuleException): void {
  // The invoice is changed before the result is reported, as a retry of the unchanged invoice
  // would meet the same failure.
  const accept = () => {
    fallback.apply(invoice);
    schema._ManageCdcSvRuleApplyResult(RetryThisInvoice, failure);
  };
  // The disease fallback has no mode, so the test for undefined keeps it from matching an invoice
  // whose own mode is undefined.
  const wasChosen = fallback.secureType !== undefined && fallback.secureType === invoice.invoicingSecureType;
  if (wasChosen || schema._getQuestionResult(fallback.questionId) === Yes) {
    accept();
    return;
  }
  schema._askQuestion(failure, fallback.buttons, (answer) => {
    // No ends as `Stopped`, any other refusal as `Cancelled`. Neither is saved, so a later failure
    // asks again.
    if (answer !== Yes) return schema._ManageCdcSvRuleApplyResult(answer === No ? Stopped : Cancelled, failure);
    // Saved under the fallback's own id: the next invoice that fails this way is changed without a
    // question, but another fallback still asks.
    schema._saveQuestionResult(fallback.questionId, Yes);
    accept();
  });
}
