import type { AssetDepreciation } from "../../../records/accountancy/AssetDepreciation.js";
import { pageService } from "../pageServices.js";

/** Every line that an asset's table has had: a year that comes back must bring its writing, or it is booked twice. */
export class KnownDepreciations {
  private readonly privateAmounts = new Map<AssetDepreciation, number | null>();

  constructor(private lines: readonly AssetDepreciation[]) {}

  /** Those that the grid shows come first. */
  collect(): readonly AssetDepreciation[] {
    const { items } = pageService("EditAssetPageController").gridElem;
    this.lines = [...new Set([...items, ...this.lines])];
    return this.lines;
  }

  /** The vehicle box may have been unticked by mistake, so what the user had entered can come back. */
  clearPrivateAmounts(): void {
    for (const line of this.collect()) {
      this.privateAmounts.set(line, line.PrivateDepreciationAmount);
      line.PrivateDepreciationAmount = null;
    }
  }

  restorePrivateAmounts(): void {
    for (const [line, amount] of this.privateAmounts) line.PrivateDepreciationAmount = amount;
  }
}
