/** A user who takes care through the AMO and AMC phases, and goes on at every question. A phase that stops throws. */
import { PhaseAmcApplyResult } from "../codes/amcPhase/PhaseAmcApplyResult.js";
import { PhaseAmcMode } from "../codes/amcPhase/PhaseAmcMode.js";
import { CdcSvRuleApplyResult } from "../codes/amo/CdcSvRuleApplyResult.js";
import { clear } from "../foundation/lists/editing.js";
import { first } from "../foundation/lists/elements.js";
import type { InvoiceContext } from "../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { rerunAmoPhase } from "../invoicing/processing/AmoPhaseRerun.js";
import { settled } from "../settled.fixture.js";
import { getLockNextInvoiceCountMockOptions } from "../simulation/answers/invoiceMockOptions.js";
import { ForcingIndicatorManager } from "./amc/forcing/ForcingIndicatorManager.js";
import { stsOf, ticketModerateurOf } from "./amc/phase/amcPhase.fixture.js";
import { PhaseAmcManager } from "./amc/phase/PhaseAmcManager.js";
import { openPhasePractice } from "./amo/phase/amoPhase.fixture.js";
import { type Care, prescribeCare } from "./generatedCare.fixture.js";

type Stage = (done: (success: boolean) => void) => void;

const mostTurns = 100;

export function openBothPhases() {
  const practice = openPhasePractice();
  const sts = stsOf(practice.host);
  practice.server.mocks.push(getLockNextInvoiceCountMockOptions());

  async function invoice(care: Care): Promise<InvoiceContext> {
    practice.config.stsParams.IsStsDeactivated = !care.isStsOn;
    const { context } = await practice.invoice(await prescribeCare(practice, care));
    await pass(care, (done) => context.applyCdcSvRules((_, result) => done(result === CdcSvRuleApplyResult.Success)));
    await pass(care, (done) => context.applyInvoiceNumber(done));
    await priceComplementary(context, care);
    return context;
  }

  /** As after a correction of the complementary. */
  async function runAgain(context: InvoiceContext, care: Care): Promise<void> {
    const invoices = context.getInvoicableItemsInvoices();
    await pass(care, (done) =>
      rerunAmoPhase(invoices, context.requireBillingContext(), (success, resulting) => {
        context.replaceInvoices(invoices, resulting);
        done(success);
      }),
    );
    await priceComplementary(context, care);
  }

  async function priceComplementary(context: InvoiceContext, care: Care): Promise<void> {
    const invoices = context.getInvoicableItemsInvoices();
    const phase = new PhaseAmcManager(context, PhaseAmcMode.Invoicing);
    await pass(care, (done) => new ForcingIndicatorManager(context).checkForcingIndicators(invoices, done));
    await pass(care, (done) =>
      phase.applyPhaseAmc(invoices, true, false, (result) => done(result === PhaseAmcApplyResult.Success)),
    );
  }

  async function pass({ answer }: Care, stage: Stage): Promise<void> {
    const results: boolean[] = [];
    clear(practice.host.sent);
    stage((success) => results.push(success));
    for (let turn = 0, boxes = 0, calls = 0; !results.length && turn < mostTurns; turn++) {
      const [box, call] = [practice.alerts()[boxes], sts.stsCalls()[calls]];
      if (call) {
        calls++;
        sts.answerSts({ amounts: call.groups.G16X0.map(ticketModerateurOf) });
      } else if (box) {
        boxes++;
        const buttons = box.buttonsText.filter((text) => text !== "Arrêter" && text !== "Annuler");
        practice.host.press(buttons[answer % buttons.length] ?? first(box.buttonsText));
      } else await settled();
    }
    if (!results[0]) throw new Error(`A stage didn't succeed. Its last box: ${practice.alerts().at(-1)?.message}`);
  }

  return { invoice, runAgain };
}
