import { orderBy } from "../../../foundation/lists/ordering.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { AssetDepreciation } from "../../../records/accountancy/AssetDepreciation.js";
import { identifyAsNew } from "../../../records/core/identifyAsNew.js";
import { roundAmount } from "../amounts.js";

/** The computed years in order. A year that the old table has keeps its line, and with it its writing. */
export function mergeDepreciations(
  oldLines: readonly AssetDepreciation[],
  computedLines: readonly AssetDepreciation[],
): AssetDepreciation[] {
  return orderBy(computedLines, (line) => line.DepreciationYear).map((computed) => {
    const line = oldLines.find((old) => old.DepreciationYear === computed.DepreciationYear) ?? toObservable(computed);
    line.DepreciationAmount = roundAmount(computed.DepreciationAmount);
    line.CarryingAmount = roundAmount(computed.CarryingAmount);
    line.TotalDepreciationAmount = roundAmount(computed.TotalDepreciationAmount);
    // The user enters the private part, which a calculator may know nothing of.
    if (computed.PrivateDepreciationAmount != null) {
      line.PrivateDepreciationAmount = roundAmount(computed.PrivateDepreciationAmount);
    }
    return line;
  });
}

/** A copied asset would take the lines from its original, and count their years as booked. */
export function detachDepreciations(lines: readonly AssetDepreciation[]): void {
  for (const line of lines) {
    identifyAsNew(line, null);
    line.DepreciationAccountancyWritingId = null;
  }
}
