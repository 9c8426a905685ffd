/*
 * Checks how the manager sends one invoice to the STS and takes over or refuses what comes back.
 * Each case opens a practice with an invoice, makes a call, feeds in an answer and presses the
 * buttons of the boxes that appear. The callback's arguments show who has to tell the user: a
 * result is left to the caller, null means that a box was already shown.
 */
import { describe, expect, it } from "vitest";
import { PhaseAmcAction } from "../../../codes/amcPhase/PhaseAmcAction.js";
import { StsCallManagerMode } from "../../../codes/amcPhase/StsCallManagerMode.js";
import { first, last } from "../../../foundation/lists/elements.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { actOf, amcParts, diagnoses, offers, openAmcPhase } from "../phase/amcPhase.fixture.js";
import { StsCallManager } from "./StsCallManager.js";
import { StsDiagnosisInfos } from "./StsDiagnosisInfos.js";

const { Invoicing, AmcFormulaSelection } = StsCallManagerMode;

function open(mode = Invoicing) {
  const p = openAmcPhase();
  return { p, invoice: p.decided(), sts: new StsCallManager(mode) };
}

describe("pricing", () => {
  it.each([
    [
      { lines: [{}, diagnoses(2, ["4U0413"])], invoice: diagnoses(0, ["2U0109"]) },
      /^Acte n° 2 de la facture n° 57\n\nIl subsiste au moins un .* de l'acte\./,
    ],
    [{ invoice: diagnoses(0, ["3U0103"]) }, /^Facture n° 57\n\nIl subsiste un .* de la facture\./],
  ])("is refused while a blocking diagnosis remains, then sent as after a failure", (answer, message) => {
    // The first call is answered with a blocking diagnosis, so it fails but still hands over its
    // successful result. The second stops at that diagnosis before anything is sent, which is why
    // it ends with null once the box is closed.
    const { p, invoice, sts } = open();
    sts.callStsPricing(invoice, p.done);
    p.answerSts(answer);
    sts.callStsPricing(invoice, p.done);
    p.press("Ok");
    expect(p.alert().message).toMatch(message);
    expect(p.done.mock.calls).toMatchObject([
      [false, { ApiResult: 0 }],
      [false, null],
    ]);

    // With the diagnoses gone the third call is sent. Only two calls are recorded for three
    // attempts, because the refused one never left.
    invoice.removeAllStsDiag();
    sts.callStsPricing(invoice, p.done);
    expect(p.stsCalls().map(({ reason }) => reason)).toEqual(["P", "E"]);
  });

  it("shows an answer about other acts, and takes nothing of it", () => {
    const { p, invoice, sts } = open();
    sts.callStsPricing(invoice, p.done);
    // The second line calls itself "007", which matches no act here. Both parts stay at 0 and the
    // buffer stays null, so the mismatch must be found before any amount is written, not halfway
    // through.
    p.answerSts({ amounts: [5.04, 1.1], lines: [{}, { P01: "007" }] });
    p.press("Ok");
    expect([p.done.mock.calls, amcParts(invoice), invoice.stsBuffer]).toEqual([[[false, null]], [0, 0], null]);
  });

  it("fails with one box on a success without data", () => {
    const { p, invoice } = open();
    // Run through the whole phase rather than the manager alone, to show that the null result
    // keeps the layers above from adding a second box.
    const results = p.act(PhaseAmcAction.CalculateInvoiceAmcAmount, invoice);
    p.answerCardCall({ Result: 0, ApiResult: 0 });
    p.press("Ok");
    expect([results, p.alerts().length, invoice.stsBuffer]).toEqual([[false], 1, null]);
  });
});

describe("the list of formulas", () => {
  const codes = (formulas: AmcFormula[]) => formulas.map(({ Code }) => Code);

  // The flag chooses between asking for the first act and for the whole invoice. In the last row
  // act 1 offers 010 and 020, act 2 offers 020 and 030, so only 020 can serve both.
  it.each([
    ["an act's own", true, { lines: [offers(1, "010")], invoice: offers(0, "020") }, ["010"]],
    ["the invoice's for an act without any", true, { invoice: offers(0, "020", "030") }, ["020", "030"]],
    ["those that all acts share", false, { lines: [offers(1, "010", "020"), offers(2, "020", "030")] }, ["020"]],
  ])("is %s", (_, isForAct, answer, expected) => {
    const { p, invoice, sts } = open();
    sts.getAmcFormulas(invoice, isForAct ? actOf(invoice) : null, p.done);
    p.answerSts(answer);
    // The scope is the act's line number, or 0 for the whole invoice.
    expect(p.stsCalls()).toMatchObject([{ action: "STS_Assistance", scope: isForAct ? 1 : 0 }]);
    expect(codes(p.done.mock.lastCall?.[1])).toEqual(expected);
  });

  // No answer is given here: the amounts are cleared before the call goes out. The forced 3
  // survives and the unforced 1 becomes 0.
  it("is asked for without the amounts, except forced ones", () => {
    const { p, invoice, sts } = open();
    invoice.applyAmcAmount(3, true, actOf(invoice), false);
    invoice.applyAmcAmount(1, false, last(invoice.InvoiceItems), false);
    sts.getAmcFormulas(invoice, null, p.done);
    expect(amcParts(invoice)).toEqual([3, 0]);
  });

  const refused = { lines: [diagnoses(1, ["3U0413"])] };
  const card = { G101: { G104: [{ G111: { P01: "X" } }] } };

  // Each row gives the mode, the answer, the expected text and the error code, such as 413 for
  // 3U0413. Without a diagnosis the code is null. The rows in AmcFormulaSelection mode all carry a
  // diagnosis, since without one that mode reports success with no formulas and shows no box.
  it.each([
    [Invoicing, {}, /aucune formule de calcul applicable\.\n\n<u>Note.*de la complémentaire\.$/s, null],
    [Invoicing, refused, /ci-dessous\.\n\nL'erreur n° 3U0413.*de la complémentaire\.$/s, 413],
    [AmcFormulaSelection, refused, /<\/u> :\nCela signifie.*relisez-la\.$/s, 413],
    [AmcFormulaSelection, { ...refused, invoice: card }, /Apparement.*<strong>24 - .*relisez-la\.$/s, 413],
    [AmcFormulaSelection, { lines: [diagnoses(1, ["3U0103"])] }, /Refus$/, 103],
  ])("is missing, and the user is told why (%#)", (mode, answer, message, errorCode) => {
    const { p, invoice, sts } = open(mode);
    sts.getAmcFormulas(invoice, null, p.done);
    p.answerSts(answer);
    p.press("Ok");
    expect(p.alert().message).toMatch(message);
    expect(p.done.mock.calls).toEqual([[false, null, errorCode]]);
  });
});

it("describes the worst diagnosis of an invoice, which may be an act's", () => {
  const { p, invoice, sts } = open();
  // Built before the answer arrives, and empty at first: the same object must find the diagnosis
  // later, as it looks it up on each request.
  const infos = new StsDiagnosisInfos(invoice);
  expect([infos.getMessageInfosText(), infos.getLevelFirstStsErrorCode()]).toEqual(["", 0]);
  sts.callStsPricing(invoice, () => {});
  // Act 2 has the worst level, 4, with two codes. The plain text and the error code take only the
  // first of them, 4U0413, while the text with solution takes both and leaves out 1U0305.
  p.answerSts({ lines: [diagnoses(1, ["2U0109"]), diagnoses(2, ["1U0305", "4U0413", "4U0526"])] });
  expect(infos.getLevelFirstStsErrorCode()).toBe(413);
  expect(infos.getMessageInfosText().match(/\dU\d+/g)).toEqual(["4U0413"]);
  expect(infos.getMessageInfosTextAndSolution().match(/\dU\d+/g)).toEqual(["4U0413", "4U0526"]);
  infos.show(p.done);
  p.press("Ok");
  expect(p.alert().message).toMatch(/^Facture n° 57\n\nL'erreur.*interrompre le processus\.$/s);
  // The inner empty list is one call without arguments: the box's own result is not passed on.
  expect([first(p.alerts()).title, p.done.mock.calls]).toEqual(["Services de Tarifications Spécifiques", [[]]]);
});
