/** A user who takes care through the AMO and AMC phases, and goes on at every question. A phase that stops throws. */

import { settled } from "../../test/settled.fixture.js";
import { PhaseAmcApplyResult } from "../codes/amcPhase/PhaseAmcApplyResult.js";
import { PhaseAmcMode } from "../codes/amcPhase/PhaseAmcMode.js";
import { CdcSvRuleApplyResult } from "../codes/amo/CdcSvRuleApplyResult.js";
import { formatDate } from "../foundation/dates/formatDate.js";
import { clear } from "../foundation/lists/editing.js";
import { first } from "../foundation/lists/elements.js";
import type { InvoiceContext } from "../invoicing/contexts/invoicingRun/InvoiceContext.js";
import { rerunAmoPhase } from "../invoicing/processing/AmoPhaseRerun.js";
import type { Invoice } from "../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../records/invoices/line/InvoiceItem.js";
import { getLockNextInvoiceCountMockOptions } from "../simulation/answers/invoiceMockOptions.js";
import { ForcingIndicatorManager } from "./amc/forcing/ForcingIndicatorManager.js";
import { stsOf, ticketModerateurOf } from "./amc/phase/amcPhase.fixture.js";
import { PhaseAmcManager } from "./amc/phase/PhaseAmcManager.js";
import { openPhasePractice } from "./amo/phase/amoPhase.fixture.js";
import { type Care, complementaries, prescribeCare } from "./generatedCare.fixture.js";
import { asStored } from "./ngap/driver.fixture.js";

/**
 * A step of the invoicing that reports through a callback, maybe at once or maybe only after
 * questions are answered. `pass` drives it to its end.
 */
type Stage = (done: (success: boolean) => void) => void;

/**
 * Bounds the loop in `pass`, so that a stage which never reports ends in an error instead of
 * running forever.
 */
const mostTurns = 100;

/**
 * All the invoicings of one call share one practice, with its host, server and settings.
 * `answered` and `enteredTimes` are handed out by reference and filled as `invoice` and `pass`
 * run.
 */
export function openBothPhases() {
  const practice = openPhasePractice();
  const sts = stsOf(practice.host);
  practice.server.mocks.push(getLockNextInvoiceCountMockOptions());

  /** The boxes since the last invoicing began. */
  const answered: { message: string; button: string }[] = [];
  /** The time of each line as the server sent it: "08:00". */
  const enteredTimes = new WeakMap<InvoiceItem, string>();

  /** Further care of the patient may be stored already, or stand on other prescriptions of the same invoicing. */
  async function invoice(
    care: Care,
    stored: readonly Invoice[] = [],
    others: readonly Care[] = [],
  ): Promise<InvoiceContext> {
    // Emptied in place, since callers hold this same array. A question that is needed after a
    // further invoicing must be taken out before it.
    clear(answered);
    practice.config.stsParams.IsStsDeactivated = !care.isStsOn;
    const prescriptions = [];
    // One prescription after the other, as they're all made in the same practice.
    for (const each of [care, ...others]) prescriptions.push(await prescribeCare(practice, each));
    const { context } = await practice.invoice(...prescriptions);
    // The times are noted before the rules run, because regrouping may move a line to another time
    // and the entered one couldn't be told afterwards.
    for (const line of context.getInvoices().flatMap((each) => each.InvoiceItems)) {
      enteredTimes.set(line, formatDate(line.RdvDate, "HH:mm"));
    }
    // Stored invoices join after the times are noted, so their lines have no entry in
    // `enteredTimes`, and before the rules, so that these see them beside the new care.
    context.getInvoices().push(...stored);
    // The rules, the numbers and the AMC phase follow in this order. Each waits for the success of
    // the one before, as `pass` throws otherwise.
    await pass(care, (done) => context.applyCdcSvRules((_, result) => done(result === CdcSvRuleApplyResult.Success)));
    await pass(care, (done) => context.applyInvoiceNumber(done));
    await priceComplementary(context, care);
    return context;
  }

  const store = async (care: Care) => (await invoice(care)).getInvoicableItemsInvoices().map(asStored);

  /** Gives each invoice the complementary of this care, as the invoices screen does. */
  async function correct(context: InvoiceContext, care: Care): Promise<void> {
    for (const each of context.getInvoicableItemsInvoices()) {
      // Called inside the loop so that each invoice gets an attestation of its own, with its own
      // Id. For "none" it's null, and the third-party payment is then switched off as well.
      const support = complementaries[care.complementary](care.guarantee);
      support?.setAmoSupport(each.AmoSupport);
      each.AmcPayingThird = support !== null;
      await pass(care, (done) =>
        each.applyAmcSupport(support, each.AmcSupport, context.requireBillingContext(), (success, resulting) => {
          context.replaceInvoices([each], resulting);
          done(success);
        }),
      );
    }
    // The AMC phase runs once, after every invoice has its new support.
    await priceComplementary(context, care);
  }

  /** As after a correction of the complementary. */
  async function runAgain(context: InvoiceContext, care: Care): Promise<void> {
    // The same list goes to the rerun and to `replaceInvoices`, so exactly the invoices that were
    // run again are exchanged for the resulting ones.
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
    // The forcing indicators are checked first, on the same invoices that the phase then prices.
    await pass(care, (done) => new ForcingIndicatorManager(context).checkForcingIndicators(invoices, done));
    await pass(care, (done) =>
      phase.applyPhaseAmc(invoices, true, false, (result) => done(result === PhaseAmcApplyResult.Success)),
    );
  }

  // Starts the stage, then in each turn answers one STS call, presses one button, or lets pending
  // work settle, until the stage has reported. The two counters mark how many calls and boxes are
  // dealt with, so none is answered twice.
  async function pass({ answer, prefers = [] }: Care, stage: Stage): Promise<void> {
    const results: boolean[] = [];
    // The counters start at 0 for each stage, so what an earlier stage sent must be gone before
    // this one starts.
    clear(practice.host.sent);
    stage((success) => results.push(success));
    for (let turn = 0, boxes = 0, calls = 0; !results.length && turn < mostTurns; turn++) {
      const [box, call] = [practice.alerts()[boxes], sts.stsCalls()[calls]];
      if (call) {
        calls++;
        sts.answerSts({ amounts: call.groups.G16X0.map(ticketModerateurOf) });
      } else if (box) {
        boxes++;
        // The buttons that stop or cancel are left out, as the user goes on at every question.
        const buttons = box.buttonsText.filter((text) => text !== "Arrêter" && text !== "Annuler");
        const preferred = buttons.find((text) => prefers.some((start) => text.startsWith(start)));
        // A preferred beginning wins; otherwise `answer` wraps round the buttons that are left: 2
        // with two buttons gives index 0. With none left, the remainder is NaN, nothing is found,
        // and the first button of the box is pressed.
        const button = preferred ?? buttons[answer % buttons.length] ?? first(box.buttonsText);
        answered.push({ message: box.message, button });
        practice.host.press(button);
      } else await settled();
    }
    // Only the first report counts. This throws both when it was false and when no report came
    // within the turns.
    if (!results[0]) throw new Error(`A stage didn't succeed. Its last box: ${practice.alerts().at(-1)?.message}`);
  }

  return { invoice, store, correct, runAgain, answered, enteredTimes };
}
