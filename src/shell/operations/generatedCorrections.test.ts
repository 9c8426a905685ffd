/** Whatever the user does on the invoices screen, the screen, the formatting and the save agree. */
import fc from "fast-check";
import { expect, test } from "vitest";
import { settled } from "../../../test/settled.fixture.js";
import { AmcConventionSelectionAction } from "../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import { StsResultState } from "../../codes/amcPhase/StsResultState.js";
import { first, last } from "../../foundation/lists/elements.js";
import { sum } from "../../foundation/lists/ordering.js";
import { round } from "../../foundation/texts/amounts.js";
import { amcFieldOf, diagnoses, offers, ticketModerateurOf } from "../../rules/amc/phase/amcPhase.fixture.js";
import type { EditStsModel } from "../../wizard/screens/EditStsModel.js";
import { UiProvider } from "../../wizard/screens/UiProvider.js";
import { enterPercent, finish, type Json, type Run, reachInvoices } from "./invoicesScreen.fixture.js";

/**
 * The fixed seed draws the same cases on each execution, so a failure can be replayed. The second
 * test halves the number of runs because each of its cases plays two whole screens.
 */
const runs = { seed: 20210315, numRuns: 30 };
const timeout = 120_000;
const Action = PhaseAmcAction;

/** Two acts and their IFA, with their AMO parts. */
const visits = { "08:00": ["AMI 4", "AMI 2"] };
/**
 * Indexed by line on the acts screen: 60 % of 12.60, of half of 6.30, and of 2.50. `undone` types
 * these back to restore an AMO part, so they must follow any change to `visits`.
 */
const amoParts = [7.56, 1.89, 1.5];

/** How the STS answer a pricing. Beside a refusal they give amounts all the same. */
type Mood = "priced" | "down" | "refused" | "lineRefused";

interface Edit {
  /** Without an action, the AMO part is typed. */
  action?: PhaseAmcAction;
  line: number | null;
  amount: number;
  /** Picks the formula, and its percentage. */
  choice: number;
  /** The acts screen is left without keeping its copy. */
  isDropped?: boolean;
}

/**
 * Whole cents divided by 100, so no amount has more than two decimals. The upper bound of 12.60 is
 * the full price of the AMI 4, hence a typed part may exceed what a line leaves to pay.
 */
const amount = fc.oneof(
  fc.constantFrom(0, 1, 4),
  fc.integer({ min: 0, max: 1260 }).map((cents) => cents / 100),
);
/**
 * From 0 to 5: the parity picks one of two formulas, and 10 + 10 * choice gives a percentage from
 * 10 to 60.
 */
const choice = fc.nat(5);
const line = fc.nat(2);
const pricingActions = [
  Action.DeleteForcedRefoundableAmount,
  Action.CorrectAmcFormulaParam,
  Action.RemoveInvoiceItemAmcFormula,
];
/**
 * `undefined` stands for typing the AMO part, which has its own operation and no action code.
 */
const onAct = fc.constantFrom(
  undefined,
  Action.ForceRefoundableAmountByTypingAmount,
  Action.SelectAmcFormulaForAct,
  ...pricingActions,
);
/**
 * The typed total, its removal and the recalculation weigh 4 against 1 for the rest, since the
 * other actions change the third paying, the convention or the formula.
 */
const onInvoice = fc.oneof(
  {
    weight: 4,
    arbitrary: fc.constantFrom(
      Action.ForceTotalRefoundableAmountByTyping,
      Action.DeleteForcedRefoundableAmount,
      Action.CalculateInvoiceAmcAmount,
    ),
  },
  fc.constantFrom(
    Action.SelectAmcFormulaForInvoice,
    Action.DoNotTeletransAmc,
    Action.SwitchToHTP,
    Action.SwitchToTP,
    Action.SwitchToHtpAmo,
    Action.SelectOtherTeletransConvention,
  ),
);
/**
 * `correct` tells the two kinds apart by `line`: null means the invoice as a whole, a number means
 * an act.
 */
const edit: fc.Arbitrary<Edit> = fc.oneof(
  fc.record({ action: onAct, line, amount, choice, isDropped: fc.nat(5).map((n) => n === 5) }),
  fc.record({ action: onInvoice, line: fc.constant(null), amount, choice }),
);
const mood = fc.oneof(
  { weight: 3, arbitrary: fc.constant<Mood>("priced") },
  fc.constantFrom<Mood>("down", "refused", "lineRefused"),
);
/**
 * At most the first two pricings can go wrong. Once `moods` is used up the STS price normally, so
 * a sequence of edits can still reach a valid invoice.
 */
const setting = fc.record({
  isBySts: fc.boolean(),
  moods: fc.array(mood, { maxLength: 2 }),
  isIfaUnpriced: fc.boolean(),
  choice,
});
type Setting = typeof setting extends fc.Arbitrary<infer Value> ? Value : never;

/** The share of the ticket modérateur that the STS give by each formula, and by the card's without one. */
const stsShares: Record<string, number> = { "010": 0.5, "030": 1, card: 0.75 };

/**
 * Position 0 addresses the invoice, while lines count from 1. The same offer follows a refusal of
 * the invoice and answers a call for assistance.
 */
const offer = offers(0, "010", "030");

/**
 * Answers the latest STS call. A line whose ticket modérateur is 5.04 gets 2.52 under "010", 5.04
 * under "030" and 3.78 without a formula.
 */
function priceAsSts(run: Run, mood: Mood, isIfaUnpriced: boolean): void {
  if (mood === "down") {
    last(run.host.sentTo("SV-Api")).reply({ Result: 1, Error: "Panne" });
    return;
  }
  const { groups } = last(run.stsCalls());
  // As soon as the line carries a P10 it is priced like the others, even where the setting leaves
  // the IFA unpriced.
  const isUnpriced = (line: Json) => isIfaUnpriced && line.Id === 1620 && !line.P10;
  // A formula that is missing from `stsShares` gives a share of 0 rather than NaN.
  const shareOf = (line: Json) => stsShares[String((line.G3710 as Json | null)?.P02 ?? "card")] ?? 0;
  run.answerSts({
    amounts: groups.G16X0.map((line) => (isUnpriced(line) ? null : round(ticketModerateurOf(line) * shareOf(line), 2))),
    lines: groups.G16X0.map((line, i) => {
      // Only the first line is refused, with formulas on offer for it. Its amount is still in the
      // answer, so the engine has to disregard it by the diagnosis.
      if (mood === "lineRefused" && i === 0) return { ...diagnoses(1, ["4U0526"]), ...offers(1, "010", "030") };
      return isUnpriced(line) ? diagnoses(i + 1, ["2U0413"]) : {};
    }),
    invoice: mood === "refused" ? { ...diagnoses(0, ["4U0526"]), ...offer } : {},
  });
}

/** A user who goes on at every question, in front of STS that are in these moods at first. */
async function openScreen({ isBySts, isIfaUnpriced, ...setting }: Setting) {
  const run = await reachInvoices(isBySts, visits);
  // `shift` empties this list as the STS answer. The copy keeps `setting.moods` whole for the
  // test, which reads it again after the run.
  const moods = [...setting.moods];
  // Looked up anew at each call, because keeping the acts screen puts a copy in the place of the
  // invoice.
  const invoice = () => first(run.model().invoices);
  // Boxes shown before this point are skipped, whereas calls count from the very first, since the
  // opening itself may have asked for a pricing.
  const seen = { boxes: run.alerts().length, calls: 0, questions: 0 };

  async function answerScreen(step: string, { action, amount, choice }: Omit<Edit, "line">): Promise<void> {
    const model = UiProvider.singleton.engine2ui.peekModel();
    if (step === "SelectEditStsAction") {
      // An action that the screen does not offer is answered by null, which closes the choice. A
      // drawn edit that makes no sense at this point thus does nothing instead of failing.
      const isOffered = (model as EditStsModel).getDataSource().some(({ value }) => value === action);
      await run.reply(step, isOffered ? { action } : null);
    } else if (step === "EditParams") {
      for (const move of enterPercent(10 + 10 * choice)) await move(run);
    } else {
      // The engine's first formula takes the whole ticket modérateur, which hides a second pricing.
      const formulaIndex = Array.isArray(model) && model.length === 2 ? choice % 2 : 2;
      // One answer serves the remaining screens: it holds a value for each kind of question,
      // whichever of them is being asked.
      await run.reply(step, {
        amount,
        formulaIndex,
        amcConventionIndex: 0,
        action: AmcConventionSelectionAction.DropDre,
      });
    }
  }

  /** Until the engine waits for the user's next move, or for the formatting. */
  async function answerAll(edit: Omit<Edit, "line">): Promise<void> {
    // One event is handled per turn, after everything has settled: a box first, then an STS call,
    // then a screen. The acts screen ends the loop because `correct` answers it itself. The
    // formatting is not an STS_ call, so it stays unanswered here and is left to `finish`.
    for (;;) {
      await settled();
      const call = run.host.sentTo("SV-Api")[seen.calls]?.request as Json | undefined;
      const box = run.alerts()[seen.boxes];
      const step = (run.openScreens().at(-1)?.request as Json | undefined)?.step;
      if (box) {
        seen.boxes++;
        run.host.press(first(box.buttonsText));
      } else if (call && String(call.action).startsWith("STS_")) {
        seen.calls++;
        // Assistance gets formulas but no amounts, and uses up no mood.
        if (call.action === "STS_Assistance") run.answerSts({ invoice: offer });
        else priceAsSts(run, moods.shift() ?? "priced", isIfaUnpriced);
        continue;
      } else if (step && step !== "EditInvoiceItems") await answerScreen(String(step), edit);
      else return;
      // Counts boxes and screens; the `continue` above keeps pricings out. `confirm` compares this
      // count to learn whether the validation asked the user anything.
      seen.questions++;
    }
  }

  async function correct(edit: Edit): Promise<void> {
    const { operations } = run;
    const ignore = () => {};
    // Corrections of the invoice start from the invoices screen. Those of an act need the acts
    // screen to be open first, as the operations look for the line there.
    if (edit.line === null) {
      operations.openSelectEditStsActionOnInvoice(0, ignore);
      return answerAll(edit);
    }
    // The engine corrects a copy, and it takes the place of the invoice only when the screen is
    // left with success.
    operations.openEditInvoiceItems(0, (success, copy) => success && copy && run.model().invoices.splice(0, 1, copy));
    if (edit.action === undefined) operations.openEditAmoPart(edit.line, ignore);
    else if (edit.action === Action.ForceRefoundableAmountByTypingAmount) operations.openEditAmcPart(edit.line, ignore);
    else operations.openOtherActionsOnAmcPart(edit.line, ignore);
    await answerAll(edit);
    // Null leaves the acts screen without success, so the copy is dropped together with the edit.
    await run.reply("EditInvoiceItems", edit.isDropped ? null : {});
  }

  // Renames the screen's totals to the fields of a saved invoice, so that they can be matched
  // against it directly.
  const totals = () => {
    const { totalAmount, totalAmo, totalAmc, totalPatient, totalPatientToPay } = run.model();
    return {
      TotalAmount: totalAmount,
      TotalAmo: totalAmo,
      TotalAmc: totalAmc,
      TotalPatient: totalPatient,
      TotalPatientToPay: totalPatientToPay,
    };
  };

  /** Null where the validation is refused. */
  async function confirm() {
    // Taken before the validation, which may price again and change the invoice in place; hence
    // the clone.
    const before = { totals: totals(), questions: seen.questions, invoice: invoice().clone() };
    const isStsDue = invoice().isAmcPricingBySts() && !invoice().isStsPricingExecuted();
    if (isStsDue) expect(invoice().getStsResultState()).not.toBe(StsResultState.Ok);
    // One entry per line, null where the part was not typed. They are compared after the save to
    // show that the validation has kept typed parts.
    const typedParts = Array.from(invoice().InvoiceItems, (line) => (line.isAmcAmountTyped ? line.TotalAmc : null));
    let isValid = false;
    // `isValid` stays false if the callback reports a failure or is not called at all, and both
    // count as a refusal.
    run.model().validateInputs(({ success }) => (isValid = success));
    await answerAll({ amount: 0, choice: setting.choice });
    if (!isValid) return null;
    // The screen marks an invoice that waits for the STS, and shows their amounts once they have answered.
    const shown = isStsDue || seen.questions > before.questions ? totals() : before.totals;
    const typedTotal = before.invoice.TotalAmcForcing ? before.totals.TotalAmc : null;
    const isSent = invoice().isElectronicAmcFlow();
    const isForcedAlways = !invoice().isAmcPricingBySts();
    // Leaving the step starts the formatting. `finish` expects that call to be the latest one, so
    // nothing else may be sent in between.
    run.wizard.terminateCurrentStep({ goBack: false });
    await settled();
    const { groups, invoices } = await finish(run);
    return { shown, typedTotal, typedParts, isSent, isForcedAlways, groups, saved: first(invoices) };
  }

  // The opening asks its own questions, such as the convention and the formula. They must be
  // answered before the first edit, or the operations would be turned down as busy.
  await answerAll({ amount: 0, choice: setting.choice });
  return { invoice, correct, confirm };
}

/**
 * The groups carry amounts in cents: "00000906" reads as 9.06.
 */
const euros = (field: unknown) => Number(field) / 100;

test("the totals on the screen are formatted and saved", { timeout }, async () => {
  const agree = fc.asyncProperty(
    setting,
    fc.array(edit, { minLength: 1, maxLength: 7, size: "max" }),
    async (setting, edits) => {
      const screen = await openScreen(setting);
      for (const edit of edits) await screen.correct(edit);
      const outcome = await screen.confirm();
      // Without STS, or with STS that price every time, the validation has no excuse to fail.
      if (!outcome) expect(setting.isBySts && setting.moods.some((mood) => mood !== "priced")).toBe(true);
      // A refusal leaves nothing formatted or saved to compare, so the case is discarded. The
      // check above must come first, or an unjustified refusal would be discarded too.
      fc.pre(outcome !== null);
      const { shown, typedTotal, typedParts, isSent, groups, saved } = outcome;
      const lines = saved.InvoiceItems.filter((line) => !line.NgapEngineExcluded);
      // Without an electronic flow to the AMC the groups must show 0, although the saved invoice
      // keeps its amount.
      const sent = (part: unknown) => (isSent ? part : 0);

      expect(saved).toMatchObject({ ...shown, TotalAmcMax: shown.TotalAmc });
      const { P02, P03, P05, P06 } = groups.G1910;
      expect([P02, P03, P05, P06].map(euros)).toEqual([
        saved.TotalAmount,
        saved.TotalAmo,
        sent(saved.TotalAmc),
        sent(saved.TotalAmc),
      ]);
      // For each line, the AMC amount in the field that its group uses, and a G2010 exactly where
      // the saved line is marked as forced.
      expect(groups.G16X0.map((line: Json) => [euros(line[amcFieldOf(line)]), line.G2010 != null])).toEqual(
        lines.map((line) => [sent(line.TotalAmc), line.TotalAmcForcing]),
      );
      // A typed part must come out unchanged; a null entry compares the line with itself and so
      // demands nothing.
      expect(lines.map((line, i) => typedParts[i] ?? line.TotalAmc)).toEqual(lines.map((line) => line.TotalAmc));
      if (isSent)
        expect(saved.TotalAmc).toBe(
          typedTotal ??
            round(
              sum(lines, (line) => Number(line.TotalAmc)),
              2,
            ),
        );
      // With STS pricing, a typed total marks all lines as forced, and its absence marks none.
      // Parts typed act by act may mix both, so they are left out unless a total was typed over
      // them.
      const hasTyped = edits.some(({ action }) => action === Action.ForceRefoundableAmountByTypingAmount);
      if (!outcome.isForcedAlways && (typedTotal !== null || !hasTyped)) {
        expect(lines.map((line) => line.TotalAmcForcing)).toEqual(lines.map(() => typedTotal !== null));
      }
    },
  );
  await fc.assert(agree, runs);
});

/** An edit and what takes it back. Only the STS let a typed amount be removed. */
function undone(kind: number, line: number, amount: number, isBySts: boolean): [Edit, Edit] {
  // With no action, this edit types the AMO part of the line.
  const typed = { line, amount, choice: 0 };
  if (kind === 0 || !isBySts) return [typed, { ...typed, amount: amoParts[line] ?? 0 }];
  // Kind 1 types the AMC part of one act, kind 2 the total of the invoice. Both are taken back by
  // the same removal action, aimed at the same target.
  const target = kind === 1 ? typed : { ...typed, line: null };
  const action = kind === 1 ? Action.ForceRefoundableAmountByTypingAmount : Action.ForceTotalRefoundableAmountByTyping;
  return [
    { ...target, action },
    { ...target, action: Action.DeleteForcedRefoundableAmount },
  ];
}

test("an edit that is removed again leaves the groups as they were", { timeout }, async () => {
  const pair = fc.tuple(fc.nat(2), line, amount);
  const others = fc.array(
    edit.filter(({ line, action }) => line !== null || action === Action.CalculateInvoiceAmcAmount),
    { maxLength: 3 },
  );
  const leavesNoTrace = fc.asyncProperty(
    setting,
    pair,
    others,
    others,
    async (drawn, [kind, line, amount], before, between) => {
      // Without bad moods each pricing succeeds, so the two screens differ by nothing but the pair
      // of edits.
      const setting = { ...drawn, moods: [] };
      const [doing, undoing] = undone(kind, line, amount, setting.isBySts);
      // A formula takes the place of a typed total, which also puts the removal of each act's amount on offer.
      const withTotal: unknown[] = [Action.SelectAmcFormulaForAct, Action.DeleteForcedRefoundableAmount];
      // Another edit on the same line would replace the typed amount or be undone with it. Edits
      // of the whole invoice have a null line and therefore pass when an act is corrected.
      const isApart = (edit: Edit) => (doing.line === null ? !withTotal.includes(edit.action) : edit.line !== line);
      // Each sequence plays on a newly opened screen, so nothing carries over from the one before.
      const groupsAfter = async (...edits: Edit[]) => {
        const screen = await openScreen(setting);
        for (const edit of edits) await screen.correct(edit);
        return (await screen.confirm())?.groups;
      };
      const [earlier, later] = [before.filter(isApart), between.filter(isApart)];
      const expected = await groupsAfter(...earlier, ...later);
      // Needed before the comparison: two refused validations would both give undefined and pass
      // as equal.
      expect(expected).toBeDefined();
      expect(await groupsAfter(...earlier, doing, ...later, undoing)).toEqual(expected);
    },
  );
  await fc.assert(leavesNoTrace, { ...runs, numRuns: runs.numRuns / 2 });
});
