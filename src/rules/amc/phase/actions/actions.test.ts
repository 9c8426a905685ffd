/*
 * Drives the user's corrections of an invoice's complementary part through the manager, with the
 * fixture standing in for screens, host and STS. A test first brings an invoice to a priced or
 * decided state, then asks for an action and plays the user's replies. Where the phase runs again
 * after an action, the test waits for settled() before it reads the outcome. Expected sums rest on
 * two acts whose full complementary parts are 5.04 and 1.1, so 6.14 means fully covered and 3.07
 * means half.
 */
import { describe, expect, it, vi } from "vitest";
import { settled } from "../../../../../test/settled.fixture.js";
import { stubEngine } from "../../../../../test/stubEngine.fixture.js";
import { AmcFlowType } from "../../../../codes/amc/AmcFlowType.js";
import { AmcPecResponseThirdPayingMode } from "../../../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { CmuOrAmeType } from "../../../../codes/amc/CmuOrAmeType.js";
import { PhaseAmcAction } from "../../../../codes/amcPhase/PhaseAmcAction.js";
import { CdcSvRuleApplyResult } from "../../../../codes/amo/CdcSvRuleApplyResult.js";
import { RiskType } from "../../../../codes/amo/RiskType.js";
import { InvoicingFlowType } from "../../../../codes/invoices/InvoicingFlowType.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { first, last } from "../../../../foundation/lists/elements.js";
import { holdAmoPhases } from "../../../../invoicing/processing/heldAmoPhases.fixture.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import { EditStsModel } from "../../../../wizard/screens/EditStsModel.js";
import { fseRow, separateSupport, singleSupport } from "../../conventions/conventions.fixture.js";
import { type AmcPhasePractice, actOf, amcParts, formulaCodes, openAmcPhase } from "../amcPhase.fixture.js";

const Action = PhaseAmcAction;

/** Priced with half of the ticket modérateur: 2.52 and 0.55. */
function pricedByEngine(values: Partial<Invoice> = {}) {
  // Without STS the amounts come from the formula chosen here: 50 percent of 5.04 is 2.52, and of
  // 1.1 is 0.55. Convention picking is skipped as soon as the caller overrides SecureType, as the
  // paper cases do, so the formula is then the first thing asked for.
  const p = openAmcPhase({ sts: false });
  const invoice = p.undecided(undefined, values);
  p.runPhase();
  if (!values.SecureType) p.pick();
  p.chooseFormula("052", 50);
  return { p, invoice, act: actOf(invoice) };
}

describe("the offered actions", () => {
  // Builds the model on the act when one is given and on the invoice otherwise, because the
  // manager receives only the model and the invoice. The returned values keep their display order,
  // so the expectations check order as well as content.
  function offered(p: AmcPhasePractice, invoice: Invoice, line: InvoiceItem | null = null): PhaseAmcAction[] {
    const model = new EditStsModel(line ?? invoice, "");
    p.manager.setVisiblePhaseAmcActions(model, invoice);
    return model.getDataSource().map(({ value }) => value);
  }

  // The act's list and the invoice's list share no action here. Free care empties both, even
  // though the invoice has already been priced.
  it("differ for an invoice and for an act", () => {
    const { p, invoice, act } = pricedByEngine();
    expect(offered(p, invoice)).toEqual([0, 2, 8, 9, 11, 15, 20, 17, 18, 19]);
    expect(offered(p, invoice, act)).toEqual([1, 22, 3]);
    invoice.RiskType = RiskType.FreeCare;
    expect([offered(p, invoice), offered(p, invoice, act)]).toEqual([[], []]);
  });

  // A function rather than a value, so that each row using it builds its own support.
  const acs = () => separateSupport({ CmuOrAmeType: CmuOrAmeType.AcsTpiA });
  const paper = { SecureType: SecureType.Paper, AmcFlowType: AmcFlowType.InDrp };
  const byDre = { AmcFlowType: AmcFlowType.InDre };

  // Each row gives a support, overrides for the invoice and the exact list expected. The three ACS
  // rows differ only in how the part travels: coordinated management drops 2, 8, 11, 23 and 17
  // from the DRE list and adds 24, while paper drops 11, 23, 15 and 17.
  it.each<[string, () => AmcSupportBase | null, Partial<Invoice>, number[]]>([
    ["no complementary", () => null, { AmcPayingThird: false, AmoPayingThird: false }, [0, 21]],
    ["a mutual off third paying", singleSupport, { AmcPayingThird: false }, [0, 10, 11, 20]],
    [
      "a CMU-C by DRE",
      () => separateSupport({ CmuOrAmeType: CmuOrAmeType.CmuC }),
      byDre,
      [0, 9, 11, 12, 15, 20, 17, 19],
    ],
    ["an ACS by DRE", acs, byDre, [0, 2, 8, 9, 11, 23, 15, 20, 17, 19]],
    [
      "an ACS paid through the AMO",
      acs,
      { AmcFlowType: AmcFlowType.InFseByCoordinatedManagement },
      [0, 9, 24, 15, 20, 19],
    ],
    ["an ACS on paper, which no action may send", acs, paper, [0, 2, 8, 9, 20, 19]],
  ])("for %s", (_, support, values, expected) => {
    // The phase is not run here, so the list follows from the support and the overridden values
    // alone.
    const p = openAmcPhase();
    expect(offered(p, p.undecided(support(), values))).toEqual(expected);
  });

  // With fees of 15, the maximum of 7.44 implies an AMO part of 7.56, and the ticket modérateur of
  // 5.04 then implies a basis of 12.60. The act already holding one of these two amounts isn't
  // offered it again: 4 disappears at 5.04, and 5 at 7.44.
  it.each([
    [5.04, [7, 5, 6]],
    [7.44, [7, 4, 6]],
  ])("leave out the amount of %f that an act has", (amount, expected) => {
    const p = openAmcPhase();
    const invoice = p.decided();
    const act = Object.assign(actOf(invoice), { TotalAmount: 15 });
    invoice.applyAmcAmount(amount, true, act, false);
    const model = new EditStsModel(act, "");
    p.manager.setVisibleForceAmountPhaseAmcActions(model, invoice);
    expect(model.getDataSource().map(({ value }) => value)).toEqual(expected);
  });
});

describe("amounts", () => {
  // 3.004 is rounded to cents before it is compared and stored. Typing 2.52, the amount the act
  // already has, changes nothing and so reports false, just like a missing amount or a cancelled
  // screen.
  it.each<[unknown[], boolean, number]>([
    [[true, 3.004], true, 3],
    [[true, 99], true, 5.04],
    [[true, 2.52], false, 2.52],
    [[true, -1], false, 2.52],
    [[true], false, 2.52],
    [[false, 3], false, 2.52],
  ])("the host answers %j", (answer, isDone, amount) => {
    // The results array is still empty when act() returns, as the action waits for the host. It
    // receives its entry once the answer below arrives, which is why it is read last.
    const { p, invoice, act } = pricedByEngine();
    const results = p.act(Action.ForceRefoundableAmountByTypingAmount, invoice, act);
    p.screens.answer(...answer);
    expect([results, act.TotalAmc]).toEqual([[isDone], amount]);
  });

  it.each([{}, { SecureType: SecureType.Paper }])(
    "a typed one stands until the act's formula is set again",
    (values) => {
      // The typed 3 counts as forced on the electronic invoice but not on paper, yet it must
      // survive in both cases. Correcting the other act's parameter to 100 prices that act at 1.1
      // and leaves the 3 alone.
      const { p, invoice, act } = pricedByEngine(values);
      p.act(Action.ForceRefoundableAmountByTypingAmount, invoice, act);
      p.screens.answer(true, 3);
      expect(act.TotalAmcForcing).toBe(!values.SecureType);
      p.act(Action.CorrectAmcFormulaParam, invoice, last(invoice.InvoiceItems));
      p.enterParam(100);
      p.validate();
      expect(amcParts(invoice)).toEqual([3, 1.1]);

      // Choosing a formula for the act itself gives up the typed amount: 25 percent of 5.04 is
      // 1.26. The other act keeps its 1.1.
      p.act(Action.SelectAmcFormulaForAct, invoice, act);
      p.chooseFormula("052", 25);
      p.validate();
      expect(amcParts(invoice)).toEqual([1.26, 1.1]);
    },
  );

  // Raising the fees to 15 puts them above the reimbursable basis, which makes the two amounts
  // differ. The first is measured from the basis and the second from the fees.
  it("the ticket modérateur leaves the excess to the patient, and the maximum doesn't", () => {
    const { p, invoice, act } = pricedByEngine();
    act.TotalAmount = 15;
    p.act(Action.ForceRefoundableAmountApplyTicketModerateur, invoice, act);
    expect(act.TotalAmc).toBe(5.04);
    p.act(Action.ForceRefoundableAmountPartMax, invoice, act);
    expect(act.TotalAmc).toBe(7.44);
  });

  // The act passed in is ignored, so it keeps 2.52 while the invoice's total becomes 4 and counts
  // as forced.
  it("a typed total is the invoice's, whatever act is given", () => {
    const { p, invoice, act } = pricedByEngine();
    p.act(Action.ForceTotalRefoundableAmountByTyping, invoice, act);
    p.screens.answer(true, 4);
    expect([invoice.TotalAmc, invoice.TotalAmcForcing, act.TotalAmc]).toEqual([4, true, 2.52]);
  });

  // The first removal finds the 3 priced by the STS and reports true. The second finds neither an
  // amount nor a forcing and reports false. Validation then has to send a second STS call.
  it("removing a forced one has the STS price the act again", () => {
    const p = openAmcPhase();
    const invoice = p.decided();
    p.runPhase();
    p.answerSts({ amounts: [3, 1.1] });
    const results = [1, 2].flatMap(() => p.act(Action.DeleteForcedRefoundableAmount, invoice, actOf(invoice)));
    p.validate();
    expect([results, p.stsCalls().length, last(p.stsCalls()).groups.G16X0[0]?.P15]).toEqual([[true, false], 2, ""]);
  });
});

describe("formulas", () => {
  // After the cancelled screen the parameter still reads 50 when it is opened again. Confirming
  // 100 raises only this act to 5.04, and its neighbour stays at 0.55.
  it("correcting one act's parameters changes no other act, and leaving the screen changes nothing", () => {
    const { p, invoice, act } = pricedByEngine();
    const cancelled = p.act(Action.CorrectAmcFormulaParam, invoice, act);
    p.enterParam(10, false);
    const confirmed = p.act(Action.CorrectAmcFormulaParam, invoice, act);
    expect(first(p.paramsScreen().allParams).val).toBe(50);
    p.enterParam(100);
    p.validate();
    expect([cancelled, confirmed, amcParts(invoice)]).toEqual([[false], [true], [5.04, 0.55]]);
  });

  // No validation follows the choice, so the amounts must already be there when the action ends.
  it("one for the whole invoice prices it at once", () => {
    const { p, invoice, act } = pricedByEngine();
    const results = p.act(Action.SelectAmcFormulaForInvoice, invoice, act);
    p.chooseFormula("052", 100);
    expect([results, amcParts(invoice)]).toEqual([[true], [5.04, 1.1]]);
  });

  // Only the given act loses its formula. The invoice also stops counting as priced by the engine,
  // so a later run prices it again.
  it("removing one says whether there was any", () => {
    const { p, invoice, act } = pricedByEngine();
    const results = [1, 2].flatMap(() => p.act(Action.RemoveInvoiceItemAmcFormula, invoice, act));
    expect([results, formulaCodes(invoice), invoice.isBySoftPricingExecuted()]).toEqual([
      [true, false],
      [null, "052"],
      false,
    ]);
  });

  it("a missing default formula is shown, and the action reports false", () => {
    const p = openAmcPhase();
    p.billingContext.amcFormulas = [];
    const invoice = p.undecided(singleSupport({ AmcCode: "", CmuOrAmeType: CmuOrAmeType.CmuC }), {
      SecureType: SecureType.Paper,
    });
    // With the formula list emptied, pricing can't find its default. The message has to be closed
    // before the action answers.
    const results = p.act(Action.CalculateInvoiceAmcAmount, invoice);
    p.press("Ok");
    expect([p.alert().message, results]).toEqual([expect.stringContaining("« 052 » pour la CMU-C"), [false]]);
  });
});

describe("flows", () => {
  // Stopping teletransmission keeps the price, 2.52 plus 0.55. Leaving third paying makes the
  // patient owe both full parts, 5.04 plus 1.1.
  it.each([
    [
      Action.DoNotTeletransAmc,
      { AmcFlowType: AmcFlowType.InDrp, FlowType: InvoicingFlowType.Fse_And_Drp, TotalAmc: 3.07 },
    ],
    [Action.SwitchToHTP, { AmcFlowType: AmcFlowType.NoAmcFlow, AmcPayingThird: false, TotalPatientToPay: 6.14 }],
  ])("action %i runs the phase again, and the mutual's letter goes", async (action, expected) => {
    const { p, invoice } = pricedByEngine();
    expect(invoice.AmoForcingCode).toBe("N");
    const results = p.act(action, invoice);
    await settled();
    expect([results, invoice]).toMatchObject([[true], { ...expected, AmoForcingCode: "" }]);
  });

  // The result tells whether the switch was made, not how the following phase ended. The AMO third
  // paying therefore stays off after the stop.
  it("an action counts as carried out although the phase is then stopped", async () => {
    const { p, invoice } = pricedByEngine();
    const results = p.act(Action.SwitchToHtpAmo, invoice);
    p.press("Arrêter");
    await settled();
    expect([results, invoice.AmoPayingThird]).toEqual([[true], false]);
  });

  // The refusal comes before any change: once the message is closed the action reports false and
  // third paying is still on.
  it("the insurer's answer may forbid leaving third paying", () => {
    const p = openAmcPhase();
    const answer = { PecResponsePresentation: true, PecThirdPayingMode: AmcPecResponseThirdPayingMode.ThirdPaying };
    const invoice = p.decided(singleSupport(answer));
    const results = p.act(Action.SwitchToHTP, invoice);
    p.press("Ok");
    expect([results, invoice.AmcPayingThird]).toEqual([[false], true]);
  });

  // None has no entry in the action table, and the message carries the enum's name.
  it("an unknown action is shown and reports false", () => {
    const p = openAmcPhase();
    const results = p.act(Action.None, p.decided());
    p.press("Ok");
    expect([p.alert().message, results]).toEqual([expect.stringContaining("PhaseAmcAction"), [false]]);
  });
});

describe("conventions", () => {
  // The invoice starts at 3.07, so reaching 6.14 shows that the unchanged convention didn't keep
  // the old price.
  it("picking the same one again prices anew", async () => {
    const { p, invoice } = pricedByEngine();
    const results = p.act(Action.SelectOtherTeletransConvention, invoice);
    p.pick();
    p.chooseFormula("060");
    await settled();
    expect([results, invoice.TotalAmc]).toEqual([[true], 6.14]);
  });

  // The edited row has the STS active, so the new amounts come from its answer although the engine
  // priced the invoice before.
  it("an edited one is taken, with its operator", async () => {
    const { p, invoice } = pricedByEngine();
    const results = p.act(Action.ShowSelectedAmcConvention, invoice);
    p.screens.answer(true, fseRow({ StsDeactivated: false, StsSwitchCode: "M" }));
    p.answerSts({ amounts: [5.04, 1.1] });
    await settled();
    expect([results, invoice.amcConvention?.ssvGroup1330_OperatorCode, invoice.TotalAmc]).toEqual([
      [true],
      "00123456",
      6.14,
    ]);
  });

  // The flow falls back to None until the user picks from the list, where the edited row already
  // appears.
  it("an edited one that has another key is to be selected again", () => {
    const { p, invoice } = pricedByEngine();
    p.act(Action.ShowSelectedAmcConvention, invoice);
    p.screens.answer(true, fseRow({ SignatoryCode: "43" }));
    expect([invoice.AmcFlowType, p.listed()[0]?.SignatoryCode]).toEqual([AmcFlowType.None, "43"]);
  });
});

describe("correcting the complementary", () => {
  // Replaces the editing wizard with one that replies at once. A null support plays the user
  // giving up.
  function correct(p: AmcPhasePractice, invoice: Invoice, support: AmcSupportBase | null): boolean[] {
    const startEditAmcSupport = vi.fn((_invoice, reply) => reply(support !== null, support, invoice.AmcSupport));
    stubEngine({ Factory: { build: () => ({ getPrescriptionEditingWizard: () => ({ startEditAmcSupport }) }) } });
    return p.act(Action.CorrectAmcInfos, invoice);
  }

  it("prices the invoice for the new one, unless the user gave up", async () => {
    const { p, invoice } = pricedByEngine({ SecureType: SecureType.Paper });
    expect([correct(p, invoice, null), invoice.TotalAmc]).toEqual([[false], 3.07]);
    const results = correct(p, invoice, singleSupport({ AmcCode: "", CmuOrAmeType: CmuOrAmeType.CmuC }));
    await settled();
    expect([results, invoice.TotalAmc]).toEqual([[true], 6.14]);
  });

  // The AMO phase is held so that the test can end it. Succeeding with an empty list is how it
  // says that no invoice is left to bill now.
  it("takes the invoice out of the run when the user then chooses not to invoice its acts now", async () => {
    const { p, invoice } = pricedByEngine({ SecureType: SecureType.Paper });
    const runs = holdAmoPhases();
    const results = correct(p, invoice, singleSupport({ AmcCode: "", CmuOrAmeType: CmuOrAmeType.AmeB }));
    first(runs).end(CdcSvRuleApplyResult.Success, []);
    await settled();
    expect([results, p.context.getInvoices().length]).toEqual([[true], 0]);
  });

  // The stopped AMO phase hands back two invoices, the original and a clone numbered 90. Both must
  // be in the context afterwards, or the clone's acts would be lost.
  it("keeps the invoice from being validated after its AMO phase failed, and loses no act", async () => {
    const { p, invoice } = pricedByEngine({ SecureType: SecureType.Paper });
    const runs = holdAmoPhases();
    const results = correct(p, invoice, singleSupport({ AmcCode: "", CmuOrAmeType: CmuOrAmeType.AmeB }));
    first(runs).end(CdcSvRuleApplyResult.Stopped, [invoice, Object.assign(invoice.clone(), { InvoiceNumber: 90 })]);
    expect([results, runs.length, p.context.getInvoices().length]).toEqual([[true], 1, 2]);

    // Validating starts the AMO phase again, for both invoices. As it stops once more, validation
    // answers false and no flow is decided.
    const validations = p.validate();
    last(runs).end(CdcSvRuleApplyResult.Stopped);
    await settled();
    expect([validations, last(runs).invoices.length, invoice.AmcFlowType]).toEqual([[false], 2, AmcFlowType.None]);
  });
});
