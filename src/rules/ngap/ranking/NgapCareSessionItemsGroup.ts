import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { RatioHelper } from "../../../codes/acts/RatioHelper.js";
import { compareKeys } from "../../../foundation/lists/compareKeys.js";
import { max, min, sum } from "../../../foundation/lists/ordering.js";
import { type Comparable, comparer } from "../../../foundation/objects/comparer.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { NgapEngine } from "../NgapEngine.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

/** Acts that take one rank together. It lives for one ranking. */
export class NgapCareSessionItemsGroup {
  /** Automatic where the rank has to decide for at least one act; otherwise the best ratio of its acts. */
  readonly groupRatio: Ratio;
  private _resultRatio: Ratio;
  private weight: Comparable[] | null = null;

  constructor(
    private readonly ngapEngineMode: eNgapEngineMode,
    readonly items: readonly NgapCareSessionItem[],
  ) {
    const isAutomatic = items.some(({ tmpRatio }) => tmpRatio === Ratio.Automatic);
    this.groupRatio = isAutomatic ? Ratio.Automatic : max(items, (act) => act.getOrderableTmpRatio());
    this._resultRatio = this.groupRatio;
  }

  get resultRatio(): Ratio {
    return this._resultRatio;
  }

  set resultRatio(ratio: Ratio) {
    this._resultRatio = ratio;
    this.weight = null;
  }

  /** Until the group has a ratio, an act counts for the most that the session's packages leave it. */
  getItemRatio(act: NgapCareSessionItem): Ratio {
    const ratio = act.tmpRatio === Ratio.Automatic ? this.resultRatio : act.getOrderableTmpRatio();
    return ratio ?? RatioHelper.toNgapRatio(act.startingRankInGroup);
  }

  /** Positive when this group deserves the better rank. Where all else is equal, the alphabet decides. */
  compareTotalCoefficient(other: NgapCareSessionItemsGroup): number {
    return compareKeys(this.getWeight(), other.getWeight()) || comparer(other.getFirstName(), this.getFirstName());
  }

  /** Sums are rounded, or the noise of floating point would decide ahead of the later criteria. */
  private getWeight(): Comparable[] {
    if (this.weight) return this.weight;
    const paid = this.items.map((act) => this.getCoefficient(act));
    const entered = this.items.map(({ invoiceItem }) => invoiceItem.OriginalCoefficient);
    const greatest = round(Math.max(...paid), 4);
    this.weight = [
      round(sum(paid), 4),
      ...(this.ngapEngineMode === eNgapEngineMode.InvoiceCalculation ? this.weighAmounts() : []),
      greatest,
      ...(greatest === 0 ? [round(sum(entered), 4), Math.max(...entered)] : [0, 0]),
      this.items.length,
    ];
    return this.weight;
  }

  /**
   * The dearer act first, then the one that costs the patient less, both without the night or holiday increase. Of equal
   * acts the one that has it: a free act would lose it, and its excess fee. Statistics have no amounts to go by.
   */
  private weighAmounts(): Comparable[] {
    const lines = this.items.map(({ invoiceItem }) => invoiceItem);
    const totalPrice = sum(lines, priceWithoutIncrease);
    const totalTM = sum(lines, (line) => priceWithoutIncrease(line) * (1 - line.AmoRate / 100));
    const exemptionCodeLevel = max(lines, (line) => NgapEngine.getExemptionCodeLevel(line.ExemptionCode));
    const extraFee = max(lines, (line) => round(line.IncreasePrice + line.ExceedingAmount, 2));
    return [round(totalPrice, 2), -round(totalTM, 2), exemptionCodeLevel, extraFee];
  }

  private getCoefficient(act: NgapCareSessionItem): number {
    const ratio = this.getItemRatio(act);
    if (act.isFree() || ratio === Ratio.Free) return 0;
    return act.getEnteredCoefficient() / (ratio === Ratio.Half ? 2 : 1);
  }

  private getFirstName(): string | null {
    return min(this.items, ({ ngap }) => ngap?.NgapName ?? "ZZZZ");
  }
}

/** An act that isn't reimbursed has no basis, whatever its increase. */
const priceWithoutIncrease = ({ ReimbursableBasis, IncreasePrice }: InvoiceItem) =>
  Math.max(ReimbursableBasis - IncreasePrice, 0);
