/*
 * Fills the tables of `SpecificRulesBase` for physiotherapists, so the inherited methods do the
 * work. The empty package and cumulation tables make those questions fall back to their defaults,
 * and the two overrides answer with constants.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { IncompatibilityRule } from "./incompatibilities/IncompatibilityRule.js";
import { NgapItemsKineHelper } from "./NgapItemsKineHelper.js";
import { NgapNamesKineHelper } from "./NgapNamesKineHelper.js";
import { NgapPackageExcludeDatas } from "./packages/NgapPackageExcludeDatas.js";
import { SpecificRulesBase } from "./SpecificRulesBase.js";

/**
 * `FAD` and `FRD` are not taken from here, because those names stand for the acts in the next
 * line.
 */
const { AMC, AMK, AMS, MM } = AllowanceCode;
const { BDK20, BDK20_Old, BDK50, BDK50_Old, FAD, FRD } = NgapNamesKineHelper;

/** The physiotherapists' rules. No act of theirs includes another or cumulates with it at full rate. */
export class SpecificRulesKine extends SpecificRulesBase {
  protected readonly favoriteAllowanceCodes = [AllowanceCode.FAD, AllowanceCode.FRD, AMC, AMK, AMS, MM];
  protected readonly noArticle11bItems = NgapItemsKineHelper.NoArticle11bNgapItems();
  protected readonly fullRateCumuls = new Map<string, string[]>();
  protected readonly packages = new NgapPackageExcludeDatas();
  /**
   * Beside BDK50, BDK20 is the free one. A rule that lists its own act leaves one of two paid;
   * FAD's does not, so two FAD do not conflict.
   */
  protected readonly incompatibilityRules = [
    new IncompatibilityRule([BDK20_Old], [BDK20_Old, BDK20, BDK50, BDK50_Old]),
    new IncompatibilityRule([BDK20], [BDK20, BDK50]),
    new IncompatibilityRule([BDK50_Old], [BDK50_Old, BDK20, BDK50]),
    new IncompatibilityRule([BDK50], [BDK50]),
    new IncompatibilityRule([FAD], [FRD]),
  ];

  isAmxConversionApplicable(): boolean {
    return false;
  }

  getInvoicableWithHadSsiadPrescriptionNgapNames(): readonly string[] {
    return [];
  }
}
