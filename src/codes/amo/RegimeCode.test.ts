/*
 * Checks how regimes are labelled and listed, which few of them get rules of their own, and how
 * the warning on a dissolved one is worded and answered. The warning tests replace the two popup
 * managers by global stubs and call the helper through `show`. They then press the buttons by hand
 * on the context that the popup stub received, so the callback's answer can be checked at once.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { closeNothing } from "../../foundation/messages/clickHandlers.js";
import { AmoRateHelper } from "./AmoRate.js";
import { RegimeCode, RegimeCodeHelper } from "./RegimeCode.js";

test("a regime without a label shows its code", () => {
  const { toText, toTextValuePairArray } = RegimeCodeHelper;
  // Code 00 is declared in RegimeCode but has no label, and 11 isn't declared at all: both fall
  // back to the code itself.
  expect(["", "01", "00", "11"].map(toText)).toEqual(["Aucun", "Régime général - CPAM", "Régime 00", "Régime 11"]);
  const choices = toTextValuePairArray();
  expect(choices).toHaveLength(25);
  expect(choices.slice(0, 2).map(({ value, text }) => `${value}: ${text}`)).toEqual([": Aucun", "00: Régime 00"]);
});

test("the regimes with rules of their own", () => {
  const { isRegimeNoStillExisting, isNoDisposingRulesToDefineCaisseAndCentre } = RegimeCodeHelper;
  // Goes through the whole list, so a regime that wrongly joins one of these groups fails the test
  // too.
  const codes = Object.values(RegimeCode);
  expect(codes.filter(isRegimeNoStillExisting)).toEqual(["09", "12"]);
  expect(codes.filter(isNoDisposingRulesToDefineCaisseAndCentre)).toEqual(["03", "99"]);
  expect(codes.filter((code) => AmoRateHelper.getDefaultAmoBaseRate(code) !== 60)).toEqual(["10"]);
  expect([isRegimeNoStillExisting(null), AmoRateHelper.getDefaultAmoBaseRate(null)]).toEqual([false, 60]);
});

describe("the warning on a dissolved regime", () => {
  const openPopup = vi.fn();
  beforeEach(() => {
    openPopup.mockReset();
    vi.stubGlobal("TheConfirmPopupManager", { openPopup });
    vi.stubGlobal("TheWaitPopupManager", { isOpen: () => false });
  });
  afterEach(() => {
    vi.unstubAllGlobals();
  });

  function show(code: string, isFromVitale: boolean, isAskingToContinue: boolean) {
    const callback = vi.fn();
    RegimeCodeHelper.showNoStillExistenceRegimeMessage(code, isFromVitale, isAskingToContinue, callback);
    const context = openPopup.mock.lastCall?.[0];
    // The helper parts its sentences by two line breaks, so every second entry of `lines` is
    // empty.
    return { callback, context, lines: context.message.split(/<br ?\/>/) };
  }

  test("only informs while an invoicing is checked", () => {
    const { callback, context, lines } = show("09", true, false);
    expect(lines).toEqual([
      "Le régime « 09 - Régime Banque De France (BDF) » n'existe plus.",
      "",
      "Vous ne pouvez pas établir de factures pour ce régime.",
      "",
      "Veuillez inviter le patient à mettre à jour sa carte Vitale.",
    ]);
    expect(callback).not.toHaveBeenCalled();
    // Even OK answers false, because nobody was asked whether to go on.
    context.onOk(closeNothing);
    expect(callback.mock.calls).toEqual([[false]]);
  });

  test("asks in the wizard whether to go on", () => {
    const { callback, context, lines } = show("12", false, true);
    // Entries 0 to 3 are the two fixed sentences with their blank lines, so the advice starts at
    // 4.
    expect(lines.slice(4)).toEqual(["Veuillez corriger la fiche Patient.", "", "Désirez-vous continuer ?"]);
    context.onYes(closeNothing);
    context.onNo(closeNothing);
    expect(callback.mock.calls).toEqual([[true], [false]]);
  });
});
