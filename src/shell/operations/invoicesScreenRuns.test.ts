/*
 * Plays fixed sequences of moves and checks that the amounts agree wherever they appear: on the
 * screen, in the calls to the STS, in the formatted groups and in the saved invoice. Each case
 * starts from a new screen, where `play` carries out the moves in order. Where the save matters,
 * `finish` then answers the formatting. The invoice is worth 15.10, of which the AMO pays 9.06 and
 * 6.04 is left.
 */
import { expect, test } from "vitest";
import { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import { diagnoses } from "../../rules/amc/phase/amcPhase.fixture.js";
import {
  bySts,
  confirm,
  convention,
  finish,
  type Json,
  type Move,
  onAct,
  onActs,
  onInvoice,
  onPaper,
  play,
  press,
  reply,
  sts,
  typeAmo,
  typeTotal,
  usualFormula,
} from "./invoicesScreen.fixture.js";

// The three totals add up to 15.10: a typed 4 leaves 15.10 - 9.06 - 4 = 2.04 to the patient. An
// AMO part typed as 5 gives 5 + 1.50 = 6.50, so the STS then price 7.60 + 1 = 8.60.
test.each<[string, Move[], [amo: number, amc: number, toPay: number]]>([
  ["a typed total", [...bySts, ...typeTotal(4)], [9.06, 4, 2.04]],
  [
    "a choice of formula that the STS refuse",
    [
      ...bySts,
      ...onInvoice(PhaseAmcAction.SelectAmcFormulaForInvoice),
      sts({ invoice: diagnoses(0, ["3U0103"]) }),
      press("Ok"),
    ],
    [9.06, 0, 6.04],
  ],
  ["a correction of the acts that is dropped", [...bySts, ...onActs(typeAmo(5), false)], [9.06, 6.04, 0]],
  [
    "a validation that prices again",
    [...bySts, ...onActs(typeAmo(5)), confirm, sts({ amounts: [7.6, 1] })],
    [6.5, 8.6, 0],
  ],
])("the screen's totals follow %s", async (_name, moves, totals) => {
  const { totalAmo, totalAmc, totalPatientToPay } = (await play(true, moves)).model();
  expect([totalAmo, totalAmc, totalPatientToPay]).toEqual(totals);
});

// The second call carries the 4 euros as 400 cents, while the first was made before any total was
// typed.
test("a total that is typed while an act waits for the STS goes to them", async () => {
  const run = await play(true, [...bySts, ...onActs(typeAmo(5)), ...typeTotal(4), confirm]);
  expect(run.stsCalls().map(({ groups }) => groups.G1910.P05)).toEqual(["", "00000400"]);
});

const formulaForAct: Move[] = [...onAct(PhaseAmcAction.SelectAmcFormulaForAct), usualFormula];

// The formatted pair is in cents. On paper the AMC part is formatted as zero, yet the saved
// invoice keeps its 6.04 or 4.
test.each<[string, boolean, Move[], formatted: [amo: string, amc: string], saved: Json]>([
  [
    "an AMO part that the STS have priced again",
    true,
    [...bySts, ...onActs(typeAmo(5)), confirm, sts({ amounts: [7.6, 1] })],
    ["00000650", "00000860"],
    { TotalAmo: 6.5, TotalAmc: 8.6, TotalPatientToPay: 0 },
  ],
  [
    "a paper claim in place of the DRE",
    true,
    [...bySts, ...onInvoice(PhaseAmcAction.DoNotTeletransAmc), usualFormula, confirm],
    ["00000906", "00000000"],
    { TotalAmc: 6.04, TotalPatientToPay: 0 },
  ],
  [
    "a total that was typed on a paper claim while a pricing was due",
    false,
    [...onPaper, ...onActs(formulaForAct), ...typeTotal(4), confirm],
    ["00000906", "00000000"],
    { TotalAmc: 4, TotalPatientToPay: 2.04 },
  ],
  [
    "the part that an interrupted phase had left open",
    false,
    [
      reply("AmcConventionList", null),
      reply("SelectAmcConventionAbsenceAction", null),
      press("Ok"),
      confirm,
      convention,
      usualFormula,
    ],
    ["00000906", "00000604"],
    { TotalAmc: 6.04, TotalPatientToPay: 0 },
  ],
])("the formatting and the save carry %s", async (_name, isBySts, moves, formatted, saved) => {
  const run = await play(isBySts, moves);
  const { groups, invoices } = await finish(run);
  expect([groups.G1910.P03, groups.G1910.P06]).toEqual(formatted);
  expect(invoices).toMatchObject([{ InvoiceNumber: 41, TotalAmount: 15.1, ...saved }]);
  // No screen may be left waiting for an answer once the invoice is saved.
  expect(run.openScreens()).toEqual([]);
});
