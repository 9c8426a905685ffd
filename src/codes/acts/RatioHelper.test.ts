/*
 * Pins down how RatioHelper words ratios, converts them to and from ranks, and picks the billing
 * rules for an act. The first tests are pure calls; the last group also depends on the shared
 * cndaMode setting, which it switches on within a case and resets afterwards.
 */
import { afterEach, describe, expect, test } from "vitest";
import { globals } from "../../shared.js";
import { eCndaMode } from "../runtime/eCndaMode.js";
import { Ratio } from "./Ratio.js";
import { RatioHelper } from "./RatioHelper.js";

const { Full, Half, Free, Automatic, NotToInvoice } = Ratio;
/**
 * 75 is no member of Ratio; the cast gets it past the type check so that the refusal at run time
 * can be tested.
 */
const unknown = 75 as unknown as Ratio;

// The row with the unknown ratio passes because the automatic mark is applied before the text is
// looked up. Free appears twice, as its wording depends on the nursing package.
test.each([
  // Ratio, marked as automatic, nursing package (BSx), text.
  [Automatic, false, false, "Automatique"],
  [Full, true, false, "Automatique"],
  [unknown, true, false, "Automatique"],
  [Full, false, false, "Entier"],
  [Half, false, false, "Demi"],
  [Free, false, false, "Gratuit"],
  [Free, false, true, "Ne pas facturer"],
  [NotToInvoice, false, false, "Ne pas facturer"],
])("the text of the ratio %s (automatic: %s, package: %s)", (ratio, isAutomatic, isBsx, text) => {
  expect(RatioHelper.toText(ratio, isAutomatic, isBsx)).toBe(text);
});

test("an unknown ratio is refused", () => {
  expect(() => RatioHelper.toText(unknown)).toThrow("NgapEnums.Ratio");
  expect(() => RatioHelper.toNgapRank(unknown)).toThrow("NgapEnums.Ratio");
});

test("a free act isn't an automatic one", () => {
  const { isAutomaticRatio, toAutomaticRatio, toNotToInvoiceRatio } = RatioHelper;
  expect([Free, Automatic, undefined].map(isAutomaticRatio)).toEqual([false, true, true]);
  // Free is 0, so a test for truthiness in place of the null check would turn a free act into a
  // full one.
  expect([Free, Automatic, undefined].map(toAutomaticRatio)).toEqual([Free, Full, Full]);
  expect([NotToInvoice, Automatic, Free].map(toNotToInvoiceRatio)).toEqual([true, false, false]);
});

test("ratios and ranks", () => {
  const { toNgapRank, toNgapRatio } = RatioHelper;
  expect([Automatic, NotToInvoice, Full, Half, Free].map(toNgapRank)).toEqual([null, null, 1, 2, 3]);
  // Ranks 0 and 1 both give Full, and ranks from 3 up give Free, so a rank doesn't always survive
  // the way there and back: 7 becomes Free, which becomes 3.
  expect([null, 0, 1, 2, 3, 7].map(toNgapRatio)).toEqual([Automatic, Full, Full, Half, Free, Free]);
});

describe("the billing rules offered for an act", () => {
  // The setting is shared by all cases. Left enabled, it would make the next case's first
  // expectation run in certification mode.
  afterEach(() => {
    globals.KelmConfig.cndaMode = undefined;
  });

  const qualifiers = ["BSB", "IFI", "AMI"].map((AllowanceCode) => ({ AllowanceCode, QualifierCode: "G" }));
  qualifiers.push({ AllowanceCode: "DI", QualifierCode: "N" });

  const offer = (AllowanceCode: string | null, rows = qualifiers) =>
    RatioHelper.getOrderedInvoicingRatios({ AllowanceCode }, rows).map(({ text }) => text);

  // A row without a third element expects the same rules in both modes, through the default of
  // rulesInCertification. Only BSB gains a rule there. DI has a row, but with "N" instead of "G",
  // so it gets no free choice.
  test.each([
    ["BSB", ["Automatique", "Ne pas facturer"], ["Automatique", "Entier", "Ne pas facturer"]],
    ["IFI", ["Automatique", "Entier", "Gratuit"]],
    ["AMI", ["Automatique", "Entier", "Demi", "Gratuit"]],
    ["DI", ["Automatique", "Entier", "Demi"]],
    ["", ["Automatique", "Entier", "Demi", "Gratuit"]],
    [null, ["Automatique", "Entier", "Demi", "Gratuit"]],
  ])("%s", (code, rules, rulesInCertification = rules) => {
    expect(offer(code)).toEqual(rules);
    globals.KelmConfig.cndaMode = eCndaMode.Enabled;
    expect(offer(code)).toEqual(rulesInCertification);
  });

  test("a qualifier listed twice is a fault of the table", () => {
    // Doubling the list gives AMI two matching "G" rows, which the lookup of a single row refuses.
    expect(() => offer("AMI", [...qualifiers, ...qualifiers])).toThrow("SingleOrDefault");
  });
});
