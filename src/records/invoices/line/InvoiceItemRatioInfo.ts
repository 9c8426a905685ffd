import { Ratio } from "../../../codes/acts/Ratio.js";
import { RatioHelper } from "../../../codes/acts/RatioHelper.js";
import type { InvoiceItem } from "./InvoiceItem.js";

/** The factors that turn the quantity and the coefficient entered for a line into those that are invoiced. */
export class InvoiceItemRatioInfo {
  readonly quantityRatio: number;
  readonly coefficientRatio: number;

  constructor(line: InvoiceItem) {
    const ratio = RatioHelper.toAutomaticRatio(line.Ratio);
    // A quantity is a whole number, so only an even one can take the half.
    const isEven = line.OriginalQuantity > 0 && line.OriginalQuantity % 2 === 0;
    const halvesQuantity = ratio === Ratio.Half && line.Counting === 1 && isEven;
    this.quantityRatio = halvesQuantity ? 0.5 : 1;
    // A free act keeps its coefficient: its qualifier makes it free.
    this.coefficientRatio = halvesQuantity || ratio === Ratio.Free ? 1 : ratio / 100;
  }
}
