/*
 * Checks the counts that each rating mode writes to a prescriber, and whether the mode counts as
 * set.
 */
import { expect, test } from "vitest";
import { eHadPsiadInvoicingMode, HadPsiadInvoicingModeHelper } from "./eHadPsiadInvoicingMode.js";

const { None, AllFull, FirstFullOtherHalf, LikeCDC } = eHadPsiadInvoicingMode;

test.each([
  [null, null, null, false],
  [None, null, null, false],
  [AllFull, null, null, true],
  [FirstFullOtherHalf, 1, null, true],
  [LikeCDC, 1, 1, true],
])("the mode %j sets the counts %j and %j", (mode, full, half, isSet) => {
  // Both counts start at 7, so an expected null proves that the old value was cleared, not just
  // left alone.
  const prescriber = { HadInvoicingFullCount: 7 as number | null, HadInvoicingHalfCount: 7 as number | null };
  HadPsiadInvoicingModeHelper.applyInvoicingMode(mode, prescriber);
  expect(prescriber).toEqual({ HadInvoicingFullCount: full, HadInvoicingHalfCount: half });
  expect(HadPsiadInvoicingModeHelper.isInvoicingModeSet(mode)).toBe(isSet);
});
