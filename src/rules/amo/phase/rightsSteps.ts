/*
 * Two steps of the AMO phase that run the required Vitale reads and ADRi calls over the invoices
 * to treat. Each builds its checker from the billing context and ends through `done`, the first
 * from a promise, the second from a callback.
 */
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvoiceADRiRequiredCallChecker } from "../../securing/adri/InvoiceADRiRequiredCallChecker.js";
import { InvoiceVitaleRequiredReadChecker } from "../../securing/vitaleRereading/InvoiceVitaleRequiredReadChecker.js";
import { reportTo, type Step } from "./Step.js";

/**
 * Translates a checker's outcome into the phase's terms: `Retry`, for instance, becomes `Restart`.
 */
const toStepResult = chooseBy<eSuccess, CdcSvRuleApplyResult>("kelm.enums.eSuccess", {
  [eSuccess.Success]: CdcSvRuleApplyResult.Success,
  [eSuccess.Canceled]: CdcSvRuleApplyResult.Cancelled,
  [eSuccess.Stopped]: CdcSvRuleApplyResult.Stopped,
  [eSuccess.Retry]: CdcSvRuleApplyResult.Restart,
});

export const checkVitaleRequiredReads: Step = (phase, done) => {
  const { invoiceStepMode, amoCodificationManager, correctedPrescriptionIds } = phase._billingContext;
  const checker = new InvoiceVitaleRequiredReadChecker(
    invoiceStepMode,
    amoCodificationManager,
    correctedPrescriptionIds,
  );
  // The second handler sees only a rejection of the check, not an error thrown by the first.
  checker.checkVitaleRequiredRead(phase.getToTreatInvoices()).then(
    phase._guarded((outcome) => done(toStepResult(outcome))),
    phase._guarded((error) => {
      // Rethrown inside `_guarded`, so a rejected check takes the same path as an exception in the
      // outcome handler; `done` isn't called here.
      throw error;
    }),
  );
};

/**
 * In the `RequestADRi` sequence this precedes the split by validated ADRi rights.
 */
export const checkADRiRequiredCalls: Step = (phase, done) => {
  const context = phase._billingContext;
  const checker = new InvoiceADRiRequiredCallChecker(context.invoiceStepMode, context, context.amoCodificationManager);
  checker.processInvoices(phase.getToTreatInvoices(), reportTo(done));
};
