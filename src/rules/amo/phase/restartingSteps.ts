import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { CdcSvRuleCreateNewPrescriptionException } from "../../../records/ruleFailures/ruleFailureKinds.js";
import { keepAnswers } from "../../ngap/overInvoicing/keepAnswers.js";
import { reportTo, type Step } from "./Step.js";

// The steps whose answers change the acts.

export const offerToMergeSessions: Step = (phase, done) => {
  const rules = phase.getNgapRules();
  const onAnswered = (isMerged: boolean, isCancelled: boolean) => {
    if (isMerged && !isCancelled) phase.startOver();
    reportTo(done)(!isCancelled);
  };
  rules.validateDurationBetweenCareSessions(phase._billingContext, phase.mergingResponses, phase._guarded(onAnswered));
};

/** An act that was free only beside one that is now removed is paid at the next pass. A pass like the last ends it. */
export const checkOverInvoicings: Step = (phase, done) => {
  const rules = phase.getNgapRules();
  const responses = phase.overInvoicingResponses;
  responses.backupTreatedOverInvoicingCounts();
  responses.resetTreatedOverInvoicingCounts();
  const onAnswered = (success: boolean) => {
    if (success) {
      phase.updateInvoicesList(rules.getInvoices());
      const isCareChanged = keepAnswers(responses, rules.getEnteredLines());
      if (isCareChanged || responses.isAnyTreatedOverInvoicingCountChanged()) phase.startOver();
    }
    reportTo(done)(success);
  };
  rules.validateAllOverInvoicings(responses, phase._guarded(onAnswered));
};

/** The user has changed or added a prescription, so the server must build the invoices again. */
export const checkTlsUse: Step = (phase, done) =>
  phase.getNgapRules().controlUseOfTls(reportTo(done), (_result, newPrescriptionId) => {
    const failure = newPrescriptionId
      ? Object.assign(new CdcSvRuleCreateNewPrescriptionException(), { newPrescriptionId })
      : null;
    done(CdcSvRuleApplyResult.Restart, failure);
  });
