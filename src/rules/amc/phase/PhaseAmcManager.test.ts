/*
 * Drives the AMC phase through a fixture that plays the user, the screens and the STS, then checks
 * amounts, calls, alerts and the final result. A run hands back a list that fills as its callbacks
 * arrive, so the tests start it, give the answers in the order in which the questions come, and
 * wait for it to settle before reading the outcome. Prices come either from the engine or from the
 * STS, and later blocks cover an AMO phase that must run first and the mode that merely chooses a
 * formula.
 */
import { describe, expect, it } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { PhaseAmcAction } from "../../../codes/amcPhase/PhaseAmcAction.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import { holdAmoPhases } from "../../../invoicing/processing/heldAmoPhases.fixture.js";
import { copyForEditing } from "../../../wizard/screens/copyForEditing.js";
import { singleSupport } from "../conventions/conventions.fixture.js";
import { actOf, amcParts, diagnoses, formulaCodes, openAmcPhase } from "./amcPhase.fixture.js";

const scheme = (type: CmuOrAmeType) => singleSupport({ AmcCode: "", CmuOrAmeType: type });
/**
 * One amount for each act: 5.04 + 1.1 gives the 6.14 expected wherever the complementary pays
 * everything.
 */
const full = { amounts: [5.04, 1.1] };

describe("pricing by the engine", () => {
  it("takes the user's parameters for a mutual, and leaves the table's formula to a CMU-C", async () => {
    const p = openAmcPhase({ sts: false });
    const [mutual, cmu] = [p.undecided(), p.undecided(scheme(CmuOrAmeType.CmuC), { SecureType: SecureType.Paper })];
    const results = p.runPhase();
    p.pick();
    // Half of 5.04 and of 1.1 is 2.52 and 0.55, so the mutual pays 3.07 and the patient owes as
    // much. The CMU-C is given no answer here and still gets both amounts in full.
    p.chooseFormula("052", 50);
    // All the answers are in, but the outcome is reported only later, so the list is still empty.
    expect(results).toEqual([]);
    await settled();
    expect(results).toEqual(["Success"]);
    expect([amcParts(mutual), mutual.TotalPatientToPay]).toEqual([[2.52, 0.55], 3.07]);
    expect([amcParts(cmu), cmu.AmcFlowType]).toEqual([[5.04, 1.1], AmcFlowType.InDrp]);
    expect([mutual, cmu].flatMap(({ InvoiceItems }) => InvoiceItems.map((line) => line.AmcForcingCode))).toEqual([
      "1",
      "1",
      "",
      "",
    ]);
  });

  it("asks once for the invoices that share a support, and again for an equal one", async () => {
    const p = openAmcPhase({ sts: false });
    // The first and third invoices share one support, while the second has a support of its own
    // with equal content. Questions go by the object and not by its values, hence two answers for
    // three invoices.
    const invoices = [p.decided(), p.decided(singleSupport()), p.decided()];
    const results = p.runPhase();
    p.chooseFormula("052", 50);
    p.chooseFormula("060");
    await settled();
    expect([results, invoices.map(({ TotalAmc }) => TotalAmc)]).toEqual([["Success"], [3.07, 6.14, 3.07]]);
  });

  it("shows a missing default formula once, also after a wait", async () => {
    const p = openAmcPhase({ sts: false });
    // Takes away the formula that the AME needs, which the message below names as 060. The
    // mutual's question is still answered first, so the failure shows up after a wait.
    p.billingContext.amcFormulas.shift();
    p.decided();
    p.undecided(scheme(CmuOrAmeType.AmeB), { SecureType: SecureType.Paper });
    const results = p.runPhase();
    p.chooseFormula("052", 100);
    p.press("Ok");
    await settled();
    expect(p.alerts().map(({ message }) => message)).toEqual([
      "La formule de calcul n° « 060 » pour l'AME n'a pas été trouvée.",
    ]);
    expect(results).toEqual(["Failed"]);
  });

  it("fails without a monthly ceiling, but needs none where there is no complementary", async () => {
    const p = openAmcPhase({ sts: false });
    p.billingContext.pmsses = [];
    // The ceiling is missing for both runs, but only the one with a complementary fails. The
    // single alert and the absence of opened screens show that it stops before any question.
    const results = [p.runPhase([p.undecided(null)]), p.runPhase([p.decided()])];
    p.press("Ok");
    await settled();
    expect([results, p.alerts().length, p.screens.opened]).toEqual([[["Success"], ["Failed"]], 1, []]);
  });
});

describe("pricing by the STS", () => {
  async function pricedBySts() {
    const p = openAmcPhase();
    const invoice = p.decided();
    p.runPhase();
    p.answerSts(full);
    await settled();
    return { p, invoice };
  }

  it("is made up for at validation after a failure, and only once", async () => {
    const p = openAmcPhase();
    const invoice = p.undecided();
    const results = p.runPhase();
    p.pick();
    // The STS call itself fails here, which leaves the invoice without a price and the phase still
    // to be done.
    p.answerCardCall({ Result: 1, Error: "Panne" });
    p.press("Ok");
    await settled();
    expect([results, p.alerts().length]).toEqual([["Failed"], 1]);

    // The first validation has to call the STS, as no price was obtained. The second comes after
    // the answer and finds the invoice priced, so two calls are counted in all: the failed one and
    // its replacement.
    const validations = [p.validate()];
    p.answerSts(full);
    validations.push(p.validate());
    await settled();
    expect([validations, invoice.TotalAmc]).toEqual([[[true], [true]], 6.14]);
    expect(p.stsCalls()).toMatchObject(Array(2).fill({ action: "STS_Tarification", reason: "P" }));
  });

  it("builds its groups anew after a formatting that failed", async () => {
    const { p, invoice } = await pricedBySts();
    // Formats the invoice before its amount is edited, so the next call would show it if groups
    // from this moment were reused.
    invoice.toFsvGroups();
    invoice.applyEditedAmoAmount(5, actOf(invoice));
    const results = p.validate();
    const { groups } = last(p.stsCalls());
    expect(groups).toMatchObject({ G1: {}, G2: {}, G101: {}, G1110: first(p.stsCalls()).groups.G1110 });
    // The edited 5 goes out as 0000500, in hundredths, while the complementary's amount is left
    // blank for the STS to work out.
    expect(groups.G16X0[0]).toMatchObject({ P14: "0000500", P15: "" });
    p.answerSts({ amounts: [7.6, 1.1] });
    await settled();
    expect([results, invoice.TotalAmc, p.alerts()]).toEqual([[true], 8.7, []]);
  });

  it("isn't repeated for an amount typed on the acts screen, which is formatted as forced", async () => {
    const { p, invoice } = await pricedBySts();
    const copy = copyForEditing(invoice);
    p.act(PhaseAmcAction.ForceRefoundableAmountByTypingAmount, copy, actOf(copy));
    // Typing 3 for the first act leaves 1.1 for the second, hence the total of 4.1, sent as
    // 00000410. The one call counted is that of the first pricing.
    p.screens.answer(true, 3);
    const results = p.validate([copy]);
    await settled();
    expect([results, p.stsCalls().length, copy.TotalAmc]).toEqual([[true], 1, 4.1]);
    expect(asSent(copy.toFsvGroups())).toMatchObject({
      G16X0: [{ P15: "0000300", G2010: { P02: "1" } }, {}],
      G1910: { P05: "00000410" },
    });
  });

  it("follows the engine where every act has one of the engine's formulas", () => {
    const p = openAmcPhase();
    const invoice = p.decided();
    // Every line has to get the formula, since the rule under test holds for the invoice as a
    // whole. The engine's 5.04 then goes out as a forced amount instead of a blank.
    for (const line of invoice.InvoiceItems) invoice.applyAmcFormula(first(p.billingContext.amcFormulas), line, true);
    p.runPhase();
    expect(last(p.stsCalls()).groups.G16X0[0]).toMatchObject({ P15: "0000504", G2010: { P02: "1" } });
  });

  it("sends a CMU-C's formula without a question, and names the act that is refused", async () => {
    const p = openAmcPhase();
    p.undecided(scheme(CmuOrAmeType.CmuC));
    // The second argument is the one that makes the next test ask for confirmation; here the call
    // goes out without any button being pressed.
    const results = p.runPhase(undefined, true);
    expect(last(p.stsCalls()).groups.G16X0).toMatchObject(Array(2).fill({ G3710: { P02: "052" } }));
    expect(p.billingContext.amcFormulas.some((formula) => formula.amcFormulaSts)).toBe(false);
    // The first act has no diagnosis and the second is refused, so the message must say act 2. The
    // "%s" in the text has to come through as it is, and not be taken for a placeholder.
    p.answerSts({ lines: [{}, diagnoses(2, ["3U0413"], "100 %s refusé")] });
    expect(p.alert().message).toMatch(
      /^Acte n° 2 de la facture n° 57\n\nL'erreur.*100 %s refusé\n\nVeuillez corriger\.$/s,
    );
    p.press("Ok");
    await settled();
    expect(results).toEqual(["Failed"]);
  });

  it.each([
    ["Oui", 1, []],
    ["Non", 0, ["Failed"]],
  ])("is confirmed first where the settings ask for it: %s", async (answer, calls, expected) => {
    const p = openAmcPhase();
    const results = p.runPhase([p.decided()], true);
    p.press(answer);
    await settled();
    expect([p.alert().title, p.stsCalls().length, results]).toEqual([
      "Lancer la tarification AMC par le STS ?",
      calls,
      expected,
    ]);
  });

  it("is repeated when the user prefers the amount that the STS compute", async () => {
    const p = openAmcPhase();
    const invoice = p.decided();
    // A typed 3 is sent first. Accepting the STS's own figure sends the act again with a blank
    // amount, and the second answer replaces the 3 with 5.04.
    invoice.applyAmcAmount(3, true, actOf(invoice), true);
    const results = p.runPhase();
    p.answerSts({ amounts: [3, 1.1], lines: [diagnoses(1, ["1U0305"])] });
    p.press("Oui");
    expect(last(p.stsCalls()).groups.G16X0[0]?.P15).toBe("");
    p.answerSts(full);
    await settled();
    expect([results, invoice.TotalAmc]).toEqual([["Success"], 6.14]);
  });

  it.each([
    ["2U0413", 2],
    ["2U0109", 1],
  ])("goes without the card's formulas where they gave an act nothing: %s", async (code, calls) => {
    const p = openAmcPhase();
    p.decided();
    p.runPhase();
    const G3710 = { P01: "002", P02: "052", P03: "0" };
    // A marker in the card data of the answer: its absence from the second call shows that this
    // data wasn't sent back.
    const invoice = { G101: { G104: [{ G111: { P01: "X" } }] } };
    // The second act gets 0 under formula 052. With one code the phase tries again, keeping the
    // first act's 5.04 and blanking the second act's P10; with the other a single call is made.
    p.answerSts({ amounts: [5.04, 0], lines: [{}, { G3710, ...diagnoses(2, [code]) }], invoice });
    expect(p.stsCalls()).toHaveLength(calls);
    // The remaining checks concern the repeated call, which this case doesn't have.
    if (calls === 1) return;
    const { groups } = last(p.stsCalls());
    expect(JSON.stringify(groups.G101)).not.toContain('"X"');
    expect(groups.G16X0).toMatchObject([{ P15: "0000504" }, { P10: "" }]);
  });
});

describe("an AMO phase that is still owed", () => {
  it.each([
    [CdcSvRuleApplyResult.Success, true, AmcFlowType.NoAmcFlow],
    [CdcSvRuleApplyResult.Stopped, false, AmcFlowType.None],
  ])("comes first, and what it splits off joins the run", async (result, success, flow) => {
    const p = openAmcPhase();
    const runs = holdAmoPhases();
    // Without a support the invoice needs no pricing, so the outcome depends on the AMO phase
    // alone.
    const invoice = p.undecided(null, { isAmoPhaseRerunPending: true, AmcPayingThird: false });
    const results = p.validate();
    // The AMO phase ends with two invoices, the original and a clone numbered 90. Both must be in
    // the context even if the phase was stopped, but their flow is settled only after a success.
    first(runs).end(result, [invoice, Object.assign(invoice.clone(), { InvoiceNumber: 90 })]);
    await settled();
    expect(results).toEqual([success]);
    expect([...p.context.getInvoices()]).toMatchObject(
      [57, 90].map((InvoiceNumber) => ({ InvoiceNumber, AmcFlowType: flow })),
    );
  });
});

describe("choosing the formula of a support", () => {
  it.each([
    ["052", true],
    [null, false],
  ])("prices nothing: %s", async (code, success) => {
    const p = openAmcPhase({ sts: false, mode: PhaseAmcMode.AmcFormulaSelection });
    const invoice = p.undecided();
    // Calls the manager directly for one invoice; the callback is expected once, with false if the
    // user leaves the formula screen.
    p.manager.selectAmcSupportFormula(invoice, p.done);
    p.pick();
    if (code) p.chooseFormula(code, 80);
    else p.screens.answer(false);
    await settled();
    // The code lands on both acts, but the total stays 0 even with 80 percent chosen: this mode
    // records the formula and leaves the pricing to another run.
    expect([p.done.mock.calls, formulaCodes(invoice), invoice.TotalAmc]).toEqual([[[success]], [code, code], 0]);
  });

  // This mode works on exactly one invoice, so none and two are both refused with an alert, each
  // with its own text.
  it.each([
    [0, "nécessite une facture"],
    [2, "ne sait pas gérer plusieurs factures"],
  ])("refuses %i invoices", async (count, text) => {
    const p = openAmcPhase({ mode: PhaseAmcMode.AmcFormulaSelection });
    const results = p.runPhase(Array.from({ length: count }, () => p.decided()));
    p.press("Ok");
    await settled();
    expect([p.alert().message, results]).toEqual([expect.stringContaining(text), ["Failed"]]);
  });
});
