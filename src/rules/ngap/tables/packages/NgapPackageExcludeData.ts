import { Rank } from "../../../../codes/acts/Rank.js";
import { emptyDate } from "../../../../foundation/dates/arithmetic.js";
import { singleOrDefault } from "../../../../foundation/lists/elements.js";
import type { NgapPackageExcludeItem } from "./NgapPackageExcludeItem.js";

/** The acts that stay payable beside one package. It includes every other act, which is then free. */
export class NgapPackageExcludeData {
  constructor(
    readonly packageNgapName: string,
    readonly ngapPackageExcludeItems: readonly NgapPackageExcludeItem[] = [],
  ) {}

  getApplicableNgapPackageExcludeItem(ngapName: string, date: Date): NgapPackageExcludeItem | null {
    return singleOrDefault(
      this.ngapPackageExcludeItems,
      null,
      (item) => item.ngapName === ngapName && item.isSpecificRuleApplicable(date),
    );
  }

  isExclusionApplicable(ngapName: string, date: Date): boolean {
    return this.getApplicableNgapPackageExcludeItem(ngapName, date) !== null;
  }

  getApplicableExclusionStartingNgapRank(ngapName: string, date: Date): Rank {
    return this.getApplicableNgapPackageExcludeItem(ngapName, date)?.startingNgapRank ?? Rank.FreeRatioStartRank;
  }

  /** Null for an included act, and the empty date for one that has always been excluded. */
  getApplicableExclusionApplicationDate(ngapName: string, date: Date): Date | null {
    const item = this.getApplicableNgapPackageExcludeItem(ngapName, date);
    return item && (item.applicationStartDate ?? emptyDate());
  }
}
