/*
 * Exercises the choice of a formula through its concrete selectors: with a list brought by the
 * caller, with the engine's table, and with the STS. The tests drive the screens and alerts of a
 * simulated phase, then compare two results: the formula codes left on the lines, and the
 * arguments of the callback, which include the scope of the change. The last group covers the
 * questions put when the STS return no list.
 */
import { describe, expect, it, vi } from "vitest";
import { AmcFormulaApplyAction } from "../../../codes/amcPhase/AmcFormulaApplyAction.js";
import { StsCallManagerMode } from "../../../codes/amcPhase/StsCallManagerMode.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { ngap } from "../../../records/acts/acts.fixture.js";
import { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { globals } from "../../../shared.js";
import { actOf, diagnoses, formulaCodes, openAmcPhase } from "../phase/amcPhase.fixture.js";
import { AmcFormulaSelector } from "./AmcFormulaSelector.js";
import { AmcFormulaSelectorBySoft } from "./AmcFormulaSelectorBySoft.js";
import { AmcFormulaSelectorBySts } from "./AmcFormulaSelectorBySts.js";

const { None, OnAllItems, OnCurrentItem } = AmcFormulaApplyAction;
const formula = (Code: string, amcFormulaSts = false) => Object.assign(new AmcFormula(), { Code, amcFormulaSts });

it.each<[Partial<InvoiceItem> | null, string]>([
  [null, "tous les actes de la facture"],
  [{ OriginalQuantity: 2, InvoiceCoefficient: 1.5 }, "l'acte 2 AMI 1,5"],
  [{ NgapId: "N1", Ngap: ngap("PSTT") }, "l'acte PSTT (AMI 4)"],
  [{ AllowanceCode: "IFA" }, "l'acte IFA"],
])("lists the usual formula first, and says what it is for", (values, subject) => {
  const p = openAmcPhase();
  const invoice = p.decided();
  const open = vi.spyOn(p.screens, "openSelectAmcFormulaRequired");
  const [a, b, usual] = [formula("010"), formula("020", true), formula("052")];
  const line = values && Object.assign(actOf(invoice), values);
  // The list is frozen, so putting the usual formula in front must work on a copy. Sorting in
  // place would throw.
  new AmcFormulaSelector(p.context).selectAmcFormula(invoice, line, Object.freeze([a, b, usual]), p.done);
  // One STS formula among the three is enough for the title to say STS.
  expect(open.mock.lastCall?.slice(0, 2)).toEqual([
    [usual, a, b],
    `Veuillez sélectionner la formule de calcul STS pour ${subject}`,
  ]);
});

describe("among the engine's formulas", () => {
  function select(formulas?: AmcFormula[]) {
    const p = openAmcPhase({ sts: false });
    const invoice = p.decided();
    // Without an argument the simulated table stays; an empty array replaces it with a table that
    // has nothing to offer.
    if (formulas) p.billingContext.amcFormulas = formulas;
    new AmcFormulaSelectorBySoft(p.context).selectAmcFormulaAndApplyIt(invoice, actOf(invoice), null, p.done);
    return { p, invoice };
  }

  it("a choice for one act changes that act only", () => {
    const { p, invoice } = select();
    p.chooseFormula("060");
    // The second line keeps null because the scope is the current item. No parameters are entered
    // on the way, so the callback has already run.
    expect([formulaCodes(invoice), p.done.mock.calls]).toMatchObject([
      ["060", null],
      [[true, { Code: "060" }, OnCurrentItem]],
    ]);
  });

  it("leaving the parameters ends the choice", () => {
    const { p, invoice } = select();
    p.chooseFormula("052");
    const model = p.paramsScreen();
    const param = Object.assign(first(model.getVisibleParams()), { val: 7 });
    // The value goes from 7 back to its default, 100, which shows that the row's own parameter is
    // reset.
    model.applyDefaultValue({ data: param });
    expect([model.title, param.val]).toEqual(["Paramètres de la formule 052", 100]);
    p.enterParam(10, false);
    // The formula was picked, but leaving its parameters cancels the whole choice: neither line
    // gets it, and the callback receives null with the scope None.
    expect([formulaCodes(invoice), p.done.mock.calls]).toEqual([[null, null], [[false, null, None]]]);
  });

  it("the choice and its parameters aren't covered by the wait popup, which then comes back", () => {
    const p = openAmcPhase({ sts: false });
    const invoice = p.decided();
    // The popup has to be open beforehand, since the test is about its return after the two
    // screens.
    globals.TheWaitPopupManager.openPopup("Contrôle...");
    new AmcFormulaSelectorBySoft(p.context).selectAmcFormula(invoice, null, null, p.done);
    p.chooseFormula("052");
    p.enterParam(10);
    expect([p.done.mock.lastCall?.[0], globals.TheWaitPopupManager.isOpen()]).toEqual([true, true]);
  });

  it("an empty table is reported", () => {
    const { p } = select([]);
    p.press("Ok");
    expect([p.alert().title, p.done.mock.calls]).toEqual(["Absence de formule", [[false, null, None]]]);
  });
});

describe("where the STS offer no list for a support", () => {
  // This group in the answer stands for a formula on the card, on which the ways out depend. The
  // last test leaves it out.
  const card = { G101: { G104: [{ G111: { P01: "X" } }] } };

  function select() {
    const p = openAmcPhase();
    const invoice = p.decided();
    // The other line starts with a formula, so that the tests can tell a change of one act from a
    // change of all.
    invoice.applyAmcFormula(formula("010"), last(invoice.InvoiceItems), true);
    const selector = new AmcFormulaSelectorBySts(p.context, StsCallManagerMode.AmcFormulaSelection);
    selector.selectAmcFormulaAndApplyIt(invoice, actOf(invoice), null, p.done);
    return { p, invoice };
  }

  it("the card's formula may serve, for every act", () => {
    const { p, invoice } = select();
    p.answerSts({ invoice: card });
    p.press("Essayer avec la formule présente en carte Vitale");
    // Going on with the card's formula is a success without a formula. It also takes "010" off the
    // other line, although the choice was opened for the first act.
    expect([formulaCodes(invoice), p.done.mock.calls]).toEqual([[null, null], [[true, null, OnAllItems]]]);
  });

  it("one of the engine's may be chosen after their refusal", () => {
    const { p, invoice } = select();
    p.answerSts({ invoice: card, lines: [diagnoses(1, ["3U0413"])] });
    p.press("Ok");
    // After a refusal the second button no longer proposes to try the card's formula.
    expect(p.alert().buttonsText[1]).toBe("Continuer sans sélectionner une autre formule");
    p.press("Sélectionner une formule non SESAM-Vitale");
    p.chooseFormula("060");
    // An engine formula chosen by this detour is still applied to the current act alone, so the
    // other keeps "010".
    expect(formulaCodes(invoice)).toEqual(["060", "010"]);
  });

  it("a card without formulas leaves no way out", () => {
    const { p } = select();
    p.answerSts();
    // No question is shown at all; the choice simply ends as not made.
    expect([p.alerts(), p.done.mock.calls]).toEqual([[], [[false, null, None]]]);
  });
});
