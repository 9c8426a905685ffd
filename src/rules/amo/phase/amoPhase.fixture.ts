/**
 * The AMO phase over the simulated practice:
 *
 *     const practice = openPhasePractice();
 *     const run = await practice.runPhase(await practice.invoice(await practice.prescribe({ "08:00": ["AMI 4"] })));
 *     await practice.press("Forcer cette règle");  // where a box is shown
 *     run.endings;  // [{ step: "Finish", result: "Success" }]; the invoices are changed in their list
 */
import { onTestFinished, vi } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import { AmoPhaseStep } from "../../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import { resetWaitPopup } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { engine } from "../../../shared.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { SchemaPhaseAmo } from "./SchemaPhaseAmo.js";

export function openPhasePractice(...options: Parameters<typeof openPractice>) {
  const practice = openPractice(...options);
  // A phase that still waits for an answer would keep the wait popup open for later tests.
  onTestFinished(resetWaitPopup);
  return {
    ...practice,
    doubles: watchOuterChecks(),
    runPhase,
    async press(button: string) {
      practice.host.press(button);
      await settled();
    },
  };
}

/** Resolves when the phase has ended or waits for an answer. `endings` has an entry for each call of its callback. */
async function runPhase(
  { billingContext, invoices }: { billingContext: BillingContext; invoices: Invoice[] },
  mode = AmoPhaseMode.Invoicing,
) {
  const run = {
    endings: [] as { step: string; result: string }[],
    failure: null as CdcSvRuleException | null,
    invoices: null as Invoice[] | null,
  };
  new SchemaPhaseAmo(billingContext, mode).applyRules(invoices, (step, result, failure, list) => {
    run.endings.push({ step: AmoPhaseStep[step], result: CdcSvRuleApplyResult[result] });
    Object.assign(run, { failure, invoices: list });
  });
  await settled();
  return run;
}

/** The checks of cards and rights are real, until a test gives them an answer. */
function watchOuterChecks() {
  const doubles = {
    cardRead: vi.spyOn(engine.InvoiceVitaleRequiredReadChecker.prototype, "checkVitaleRequiredRead"),
    adri: vi.spyOn(engine.InvoiceADRiRequiredCallChecker.prototype, "processInvoices"),
  };
  onTestFinished(() => {
    for (const double of Object.values(doubles)) double.mockRestore();
  });
  return doubles;
}
