/*
 * Answers questions about pairs of acts from tables that a subclass supplies: which code is
 * preferred, whether article 11B ranks an act, whether a package includes it and whether it may
 * share a session. The questions are asked one way, about the first act beside the second, so
 * swapping the arguments can change the answer. Package questions go through `findExclusions`, and
 * incompatibility questions through `getIncompatibilityRule`. An act that no table knows gets the
 * permissive answer: full rate beside a package, and no incompatibility.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { Rank } from "../../../codes/acts/Rank.js";
import type { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { first } from "../../../foundation/lists/elements.js";
import type { Ngap } from "../../../records/acts/ngap/Ngap.js";
import { findFullRateCompanions } from "./findFullRateCompanions.js";
import type { IncompatibilityRuleBase } from "./incompatibilities/IncompatibilityRuleBase.js";
import type { ExaminedSession, NgapNoArticle11bItem } from "./NgapNoArticle11bItem.js";
import type { NgapPackageExcludeData } from "./packages/NgapPackageExcludeData.js";
import type { NgapPackageExcludeDatas } from "./packages/NgapPackageExcludeDatas.js";

/** The NGAP rules of one speciality: its tables, and the questions that they answer. */
export abstract class SpecificRulesBase {
  /** The most favoured first. */
  protected abstract readonly favoriteAllowanceCodes: readonly string[];
  /**
   * A subclass sets these tables in its field initialisers, which run after this class's
   * constructor, so a constructor here could not read them.
   */
  protected abstract readonly noArticle11bItems: readonly NgapNoArticle11bItem[];
  /** For an act, those with which it cumulates at full rate. The reverse needs an entry of its own. */
  protected abstract readonly fullRateCumuls: ReadonlyMap<string, readonly string[]>;
  protected abstract readonly packages: NgapPackageExcludeDatas;
  /**
   * The order matters if an act is in two rules, because the lookup stops at the first.
   */
  protected abstract readonly incompatibilityRules: readonly IncompatibilityRuleBase[];

  abstract isAmxConversionApplicable(ngap: Ngap, packageAct: Ngap, date: Date, type: ePrescriptionType): boolean;
  abstract getInvoicableWithHadSsiadPrescriptionNgapNames(): readonly string[];

  /** From 1 up; descending, from the number of favourites down. Either way an unknown code sorts last, at infinity. */
  getAllowanceCodeFavoriteOrder(allowanceCode: string, descending = false): number {
    const index = this.favoriteAllowanceCodes.indexOf(allowanceCode);
    // An index of -1 would otherwise give position 0 and put an unknown code before the
    // favourites.
    const position = index < 0 ? Number.POSITIVE_INFINITY : index;
    // With 24 favourites, index 12 gives 13 ascending and 24 - 12 = 12 descending; an unknown code
    // gives minus infinity when descending.
    return descending ? this.favoriteAllowanceCodes.length - position : position + 1;
  }

  isArticle11bApplicable(ngap: Ngap, session: ExaminedSession): boolean {
    // An HN act is left out of the ranking before any table is read.
    if (ngap.defaultAllowanceCode(session.careSessionDateTime) === AllowanceCode.HN) return false;
    // An act may have several items, and one that applies to the session is enough to exempt it.
    return !this.noArticle11bItems.some(
      (item) => item.ngapName === ngap.NgapName && item.isNoArticle11bApplicable(session),
    );
  }

  isCumulableAtFullRate(ngap: Ngap, other: Ngap): boolean {
    // Only the first act's entry is read, so a missing entry means no cumulation even if the other
    // act lists this one.
    return this.fullRateCumuls.get(ngap.NgapName)?.includes(other.NgapName) ?? false;
  }

  /** For an act's notes, which tell of the derogations too. */
  getFullRateCumulNgapNames(ngapName: string): readonly string[] {
    return findFullRateCompanions(ngapName, this.fullRateCumuls);
  }

  // Packages.

  isPackageNgapName(ngapName: string): boolean {
    return this.packages.getPackageNgapNames().includes(ngapName);
  }

  isIncludedInPackage(ngap: Ngap, packageAct: Ngap, date: Date, type: ePrescriptionType): boolean {
    return this.includes(packageAct.NgapName, ngap.NgapName, date, type);
  }

  getIncludedInPackageNgapNames(ngapName: string, date: Date, type: ePrescriptionType): readonly string[] {
    // The names keep the order in which `packages` gives them.
    return this.packages.getPackageNgapNames().filter((name) => this.includes(name, ngapName, date, type));
  }

  getCumulableWithPackageStartingNgapRank(ngap: Ngap, packageAct: Ngap, date: Date, type: ePrescriptionType): Rank {
    const exclusions = this.findExclusions(packageAct.NgapName, type);
    // Without a package entry for this prescription type nothing reduces the act, hence the full
    // rate.
    return exclusions?.getApplicableExclusionStartingNgapRank(ngap.NgapName, date) ?? Rank.FullRatioRank;
  }

  /** Since when the act is payable beside the package. */
  getCumulableWithPackageApplicationDate(
    ngap: Ngap,
    packageAct: Ngap,
    date: Date,
    type: ePrescriptionType,
  ): Date | null {
    const exclusions = this.findExclusions(packageAct.NgapName, type);
    return exclusions?.getApplicableExclusionApplicationDate(ngap.NgapName, date) ?? null;
  }

  private includes(packageName: string, ngapName: string, date: Date, type: ePrescriptionType): boolean {
    const exclusions = this.findExclusions(packageName, type);
    // Inclusion is the default: a known package includes an act unless an exclusion applies at
    // that date. An unknown package includes nothing.
    return exclusions !== null && !exclusions.isExclusionApplicable(ngapName, date);
  }

  private findExclusions(packageName: string, type: ePrescriptionType): NgapPackageExcludeData | null {
    const { packages } = this;
    // The presence check comes first so that callers get null, and not a lookup for a package
    // without data.
    return packages.isExcludeData(packageName, type) ? packages.getNgapPackageExcludeData(packageName, type) : null;
  }

  // Incompatibilities.

  getIncompatibilityRule(ngapName: string): IncompatibilityRuleBase | null {
    return this.incompatibilityRules.find((rule) => rule.isApplicableFor(ngapName)) ?? null;
  }

  isIncompatible(ngap: Ngap, other: Ngap, date: Date | null | undefined): boolean {
    return this.getIncompatibilityRule(ngap.NgapName)?.isIncompatibleWith(other.NgapName, date) ?? false;
  }

  /** Whether one passage may hold the act only once. */
  isIncompatibleWithHimself(ngap: Ngap | null | undefined, date: Date | null | undefined): boolean {
    // The act is compared with itself, so this holds when its rule lists its own name or refuses
    // every act.
    return ngap != null && this.isIncompatible(ngap, ngap, date);
  }

  isIncompatibleWithAll(ngap: Ngap, date: Date): boolean {
    return this.getIncompatibilityRule(ngap.NgapName)?.isIncompatibleWithAll(date) ?? false;
  }

  isIncompatibleWithCareSeries(ngap: Ngap): boolean {
    return this.getIncompatibilityRule(ngap.NgapName)?.isIncompatibleWithCareSeries() ?? false;
  }

  /** Only for an act that is incompatible with a care series. */
  getIncompatibleWithCareSeriesRule(ngap: Ngap): IncompatibilityRuleBase {
    return first(this.incompatibilityRules, (rule) => rule.isApplicableFor(ngap.NgapName));
  }
}
