import { Rank } from "../../../../codes/acts/Rank.js";
import { NgapSpecificRuleItem } from "../NgapSpecificRuleItem.js";

/** An act that stays payable beside a package. */
export class NgapPackageExcludeItem extends NgapSpecificRuleItem {
  constructor(
    ngapName: string,
    applicationStartDate: Date | null = null,
    applicationEndDate: Date | null = null,
    /** The best rank that article 11B may then give it. */
    readonly startingNgapRank: Rank = Rank.FullRatioRank,
  ) {
    super(ngapName, applicationStartDate, applicationEndDate);
  }
}
