/*
 * Runs numbers, texts and missing values through the depreciation check, of which only the modes 1
 * and 2 may pass.
 */
import { expect, test } from "vitest";
import { type eAssetDepreciationMode, eAssetDepreciationModeHelper } from "./eAssetDepreciationMode.js";

// A page's list keeps a number as a text.
test("an asset is depreciable in two modes, also in those that a page has kept", () => {
  const depreciable = [0, 1, 2, 3, "0", "1", "2", "", null, undefined].filter((mode) =>
    eAssetDepreciationModeHelper.isDepreciable(mode as eAssetDepreciationMode),
  );
  // The filter returns the elements as they came, so "1" and "2" stay texts; null counts as 0 and
  // undefined as NaN, and neither is depreciable.
  expect(depreciable).toEqual([1, 2, "1", "2"]);
});
