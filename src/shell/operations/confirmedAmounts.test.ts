/*
 * Plays moves on the invoices screen, confirms, and compares the complementary amounts in the
 * claim that is sent with those in the invoice that is saved. The first argument of play tells
 * whether the STS or the engine sets the prices. The recurring invoice has two acts: the first
 * costs 12.60, of which 7.56 is the AMO part, so a 40% formula gives 5.04, and the same formula
 * gives 1 on the second. Moves run in order, and an STS answer among them serves the call that is
 * open at that point.
 */
import { expect, test } from "vitest";
import { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import { first, last } from "../../foundation/lists/elements.js";
import { amcFieldOf, diagnoses, offers } from "../../rules/amc/phase/amcPhase.fixture.js";
import {
  bySts,
  confirm,
  convention,
  engineFormula,
  finish,
  type Json,
  type Move,
  onAct,
  onActs,
  onInvoice,
  play,
  press,
  type Run,
  reply,
  sts,
  typeAmc,
  typeAmo,
  typeTotal,
  usualFormula,
} from "./invoicesScreen.fixture.js";

const { DeleteForcedRefoundableAmount: remove, SelectAmcFormulaForInvoice, SelectAmcFormulaForAct } = PhaseAmcAction;

const full = sts({ amounts: [5.04, 1] });
const half = sts({ amounts: [2.52, 0.5] });
/**
 * Answers the latest call with an error, then closes the alert that reports it.
 */
const breakDown: Move[] = [(run) => last(run.host.sentTo("SV-Api")).reply({ Result: 1, Error: "Panne" }), press("Ok")];
// After a phase that has stopped, the invoices are shown all the same.
const failedSts = [convention, ...breakDown];
const noFormula = [convention, reply("SelectAmcFormula", null)];
const byEngine = (percent: number) => [convention, ...engineFormula(percent)];
/**
 * Prices the first act and leaves the second at 0 with a diagnosis. In its test another answer
 * follows directly, so the screen has to call the STS once more.
 */
const cardFormulasFail = sts({
  amounts: [5.04, 0],
  lines: [{}, { G3710: { P01: "002", P02: "052", P03: "0" }, ...diagnoses(2, ["2U0413"]) }],
  invoice: { G101: { G104: [{ G111: { P01: "X" } }] } },
});

/** Each line's complementary part, with a "!" where it is declared as forced, and then the total. */
function amcOf({ G16X0, G1910 }: { G16X0: Json[]; G1910: Json }): string {
  // Amounts are in cents, so 504 reads as 5.04. A text of zeros is truthy and reads as 0, while a
  // missing or empty field reads as "_"; this tells an amount of nothing from no amount.
  const euros = (field: unknown) => (field ? Number(field) / 100 : "_");
  const lines = G16X0.map((line) => `${euros(line[amcFieldOf(line)])}${line.G2010 ? "!" : ""}`);
  return `${lines.join(" + ")} = ${euros(G1910.P05)} / ${euros(G1910.P06)}`;
}

/**
 * Holds the claim and the saved invoice to the same lines, forcing marks and totals, so a
 * difference between what is sent and what is kept fails here.
 */
async function expectClaim(run: Run, lines: string, total: number): Promise<void> {
  const { groups, invoices } = await finish(run);
  expect(amcOf(groups)).toBe(`${lines} = ${total} / ${total}`);
  const saved = first(invoices);
  expect(saved.InvoiceItems.map((line) => `${line.TotalAmc}${line.AmcForcingCode ? "!" : ""}`).join(" + ")).toBe(lines);
  expect([saved.TotalAmc, saved.TotalAmcMax]).toEqual([total, total]);
}

// Each row gives the moves, the expected lines and the expected total. The total need not be the
// sum of the lines: typing 4 for the invoice keeps 5.04 and 1 on the acts, marks both as forced
// and declares 4. A typed act is marked alone, as in 3! + 1 = 4. Typing an AMO part of 5 leaves
// 12.60 - 5 = 7.60 for the first act. Removing a typed amount brings back the unmarked 5.04 + 1 =
// 6.04.
test.each<[string, Move[], string, number]>([
  [
    "a line that they leave unpriced",
    [convention, sts({ amounts: [5.04, null], lines: [{}, diagnoses(2, ["2U0413"])] }), confirm],
    "5.04 + 0",
    5.04,
  ],
  [
    "an amount without its display tops",
    [convention, sts({ amounts: [5.04], lines: [{}, { P10: "0000100" }] }), confirm],
    "5.04 + 0",
    5.04,
  ],
  [
    "a 0 on an act that is removed",
    [...bySts, ...onActs([...typeAmc(0), ...onAct(remove)]), confirm, full],
    "5.04 + 1",
    6.04,
  ],
  ["a total of 0 that is removed", [...bySts, ...typeTotal(0), ...onInvoice(remove), confirm, full], "5.04 + 1", 6.04],
  ["a total typed after a failed call", [...failedSts, ...typeTotal(4), confirm, full], "5.04! + 1!", 4],
  [
    "a total typed while an act waits",
    [...bySts, ...onActs(typeAmo(5)), ...typeTotal(4), confirm, sts({ amounts: [7.6, 1] })],
    "7.6! + 1!",
    4,
  ],
  [
    "a typed total, and then an act to price",
    [...bySts, ...typeTotal(4), ...onActs(typeAmo(5)), confirm, sts({ amounts: [7.6, 1] })],
    "7.6! + 1!",
    4,
  ],
  [
    "a typed total, where the card's formulas leave an act out",
    [...failedSts, ...typeTotal(4), confirm, cardFormulasFail, full],
    "5.04! + 1!",
    4,
  ],
  [
    "a typed total, where they ask for a formula",
    [
      ...failedSts,
      ...typeTotal(4),
      confirm,
      sts({ invoice: { ...diagnoses(0, ["4U0526"]), ...offers(0, "010") } }),
      press("Oui"),
      usualFormula,
      half,
    ],
    "2.52! + 0.5!",
    4,
  ],
  [
    "a 0 typed before their first answer",
    [...failedSts, ...onActs([...typeAmc(1), ...typeAmc(0)]), confirm, full],
    "0! + 1",
    1,
  ],
  [
    "a total of 0 typed before their first answer",
    [...failedSts, ...typeTotal(1), ...typeTotal(0), confirm, full],
    "5.04! + 1!",
    0,
  ],
  [
    "a total that is removed, beside a typed act",
    [...bySts, ...onActs(typeAmc(3)), ...typeTotal(2), ...onInvoice(remove), confirm, full],
    "3! + 1",
    4,
  ],
  [
    "a typed act whose AMO part is typed, and typed back",
    [...bySts, ...onActs([...typeAmc(3), ...typeAmo(12), ...typeAmo(7.56)]), confirm, full],
    "3! + 1",
    4,
  ],
  [
    "a formula that replaces a typed total",
    [
      ...bySts,
      ...typeTotal(4),
      ...onInvoice(SelectAmcFormulaForInvoice),
      sts({ invoice: offers(0, "010") }),
      usualFormula,
      half,
      confirm,
    ],
    "2.52 + 0.5",
    3.02,
  ],
])("priced by the STS: %s", async (_name, moves, lines, total) => {
  await expectClaim(await play(true, moves), lines, total);
});

test.each<[string, Parameters<typeof sts>[0]]>([
  ["the invoice", { invoice: { ...diagnoses(0, ["4U0526"]), ...offers(0, "010") } }],
  ["each act", { lines: [1, 2].map((line) => ({ ...diagnoses(line, ["4U0526"]), ...offers(line, "010") })) }],
])("amounts beside a diagnosis that blocks %s don't go back to the STS", async (_name, refusal) => {
  // Noted between the choice of the formula and its answer, when two calls have been sent: the
  // first one and the one with the chosen formula. Neither may carry amounts, although the first
  // answer gave 5.04 and 1.
  let sent: string[] = [];
  const noteCalls: Move = ({ stsCalls }) => (sent = stsCalls().map(({ groups }) => amcOf(groups)));
  const choice = [sts({ amounts: [5.04, 1], ...refusal }), press("Oui"), usualFormula];
  const run = await play(true, [convention, ...choice, noteCalls, half, confirm]);
  expect(sent).toEqual(Array(2).fill("_ + _ = _ / _"));
  await expectClaim(run, "2.52 + 0.5", 3.02);
});

test("nor do they where the formula is only asked of their assistance", async () => {
  const refusal = sts({ amounts: [5.04, 1], invoice: diagnoses(0, ["3U0413"]) });
  const run = await play(true, [convention, refusal, press("Oui")]);
  expect(amcOf(last(run.stsCalls()).groups)).toBe("_ + _ = _ / _");
});

// Here the engine sets the prices, and both lines are marked as forced even if one was typed. With
// 30% the acts get 3.78 and 0.75; typing an AMO part of 12 and then 5 gives the first one 12.60 -
// 5 = 7.60, so the total is 8.35. A 10% formula for that act alone gives 1.26 + 1 = 2.26. Empty
// lines stand for a paper claim.
test.each<[string, Move[], string, number]>([
  ["a typed AMO part", [...byEngine(40), ...onActs(typeAmo(5))], "7.6! + 1!", 8.6],
  [
    "one that the AMC part doesn't follow",
    [...byEngine(30), ...onActs(typeAmo(12)), ...onActs(typeAmo(5))],
    "7.6! + 0.75!",
    8.35,
  ],
  ["one that is typed back", [...byEngine(30), ...onActs([...typeAmo(12), ...typeAmo(7.56)])], "3.78! + 0.75!", 4.53],
  [
    "a formula for one act",
    [...byEngine(40), ...onActs([...typeAmo(5), ...onAct(SelectAmcFormulaForAct), ...engineFormula(10)])],
    "1.26! + 1!",
    2.26,
  ],
  [
    "a paper claim after a typed amount",
    [...byEngine(40), ...onActs(typeAmc(3)), ...onInvoice(PhaseAmcAction.DoNotTeletransAmc)],
    "",
    4,
  ],
  [
    "a paper claim after an amount that no formula gives",
    [
      ...byEngine(40),
      ...onActs([...onAct(PhaseAmcAction.RemoveInvoiceItemAmcFormula), ...typeAmc(3)]),
      ...onInvoice(PhaseAmcAction.DoNotTeletransAmc),
    ],
    "",
    4,
  ],
])("priced by the engine, what the screen shows is saved: %s", async (_name, moves, lines, total) => {
  // Read just before the confirmation, so that it is the total the user saw and not one worked out
  // later.
  let shown = 0;
  const run = await play(false, [...moves, ({ model }) => (shown = model().totalAmc), confirm]);
  expect(shown).toBe(total);
  if (lines) return expectClaim(run, lines, total);
  const { groups, invoices } = await finish(run);
  // On paper the claim declares nothing, yet the saved invoice keeps the 3 + 1 = 4 that was shown.
  expect([amcOf(groups), first(invoices).TotalAmc]).toEqual(["0 + 0 = 0 / 0", total]);
});

// With no formula chosen at first, the confirmation asks for one. Its 40% would give the first act
// 5.04, but the typed 3 and the typed total of 2 stay; only the second act takes its amount, 1,
// from the formula.
test("the formula that the validation asks for leaves what was typed", async () => {
  const typed = [...onActs(typeAmc(3)), ...typeTotal(2)];
  await expectClaim(await play(false, [...noFormula, ...typed, confirm, ...engineFormula(40)]), "3! + 1!", 2);
});

test("the text of a diagnosis is no markup", async () => {
  const G3750 = [{ P01: "3U0413", P02: "Taux < 100 & <b>refus", P03: "0", Solution: "<img src=x>" }];
  const { message } = last((await play(true, [convention, sts({ invoice: { G3750 } })])).alerts());
  // Both the label and the solution must arrive escaped. The s flag lets the pattern run across
  // line breaks between them.
  expect(message).toMatch(/Taux &lt; 100 &amp; &lt;b&gt;refus.*&lt;img src=x&gt;/s);
});
