/*
 * Models an act whose values over time live in a list of rules, while the act itself keeps what
 * doesn't change with the date. Questions that take a date go through getProperRule, which insists
 * on exactly one applicable rule and throws otherwise. The base class adds the UI_ accessors,
 * which work on the latest rule without a date, and three modules add the operations on travel,
 * cumulation and history.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { isBsiName } from "../../../codes/acts/isBsiName.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";
import { max, min, orderByDescending } from "../../../foundation/lists/ordering.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import * as choiceLists from "./choiceLists.js";
import * as cumulation from "./cumulation.js";
import * as history from "./history.js";
import { allowanceCodeSeparator, NgapRule } from "./NgapRule.js";
import * as travel from "./travel.js";
import { WithRuleAccessors } from "./WithRuleAccessors.js";

/** An act of the nomenclature. Every question about it at a date goes to its one rule of that day. */
export class Ngap extends WithOperations(WithRuleAccessors(MedicalObject), travel, cumulation, history) {
  static readonly AllowanceCodeSeparator = allowanceCodeSeparator;

  /**
   * The values must spell the members exactly, since they serve to address a property by its name.
   */
  static readonly properties = {
    UI_QUANTITY: "UI_Quantity",
    UI_COEFFICIENT: "UI_Coefficient",
    NGAP_ARTICLE_ID: "NgapArticleId",
    UI_AGREEMENT_REQUIRED: "UI_AgreementRequired",
    UI_ADD_MAU_ALLOWANCE: "UI_AddMauAllowance",
    UI_ADD_MCI_ALLOWANCE: "UI_AddMciAllowance",
  } as const;

  static readonly isBsiName = isBsiName;
  static readonly getApplicableAllowanceCodes = choiceLists.getApplicableAllowanceCodes;
  static readonly getAllowanceCodeComboBoxDataSource = choiceLists.getAllowanceCodeComboBoxDataSource;
  /**
   * This list and the next accept a null act, which a method on the act couldn't.
   */
  static readonly getDetailledNgapComboBoxDataSource = choiceLists.getDetailledNgapComboBoxDataSource;
  static readonly getIfdCodeDataSource = choiceLists.getIfdCodeDataSource;

  NgapArticleId: string | null = null;
  CreatedByUser = false;
  SpecialityCode: SpecialityCode = SpecialityCode.None;
  InvoicingGroupName: string | null = null;
  /** Places the act in its article, and groups acts. */
  NgapBaseOrder = "";
  /** The rules of cumulation know an act by it. */
  NgapName = "";
  /** Their periods don't overlap. */
  NgapRules: NgapRule[] = [];

  override ctorMappings(received: unknown): CtorMappings {
    // Turns the received rules into NgapRule objects; plain data would lack methods such as
    // isApplicable. The entry stands last so that it wins over an inherited one.
    return { ...super.ctorMappings(received), NgapRules: new CtorMappingInfoArray(NgapRule) };
  }

  getNgapName(): string {
    return this.NgapName;
  }

  /**
   * Guards against an act without any rule. When creation is allowed, the new rule stays in the
   * act's own list, so the call changes the act.
   */
  checkNgapRules(createIfNone = false): void {
    if (this.NgapRules.length) return;
    if (!createIfNone) throw new Exception("Les NgapRules ne sont pas chargés dans le contexte.");
    this.NgapRules.push(new NgapRule());
  }

  /**
   * Creation only helps an act that has no rule at all. One with rules, none of which covers the
   * day, still throws.
   */
  getProperRule(day: Date, createIfNone = false): NgapRule {
    this.checkNgapRules(createIfNone);
    // A second match is enough to prove an overlap, and an overlap is refused rather than settled
    // by the order of the list.
    const [rule, overlapping] = this.NgapRules.filter((rule) => rule.isApplicable(day));
    if (rule && !overlapping) return rule;
    const problem = rule ? "Plusieurs NgapRule applicables" : "Aucun NgapRule applicable";
    throw new Exception(`${problem} au ${Dates.getDefaultDateText(day)} pour l'acte ${this.NgapName}`);
  }

  /**
   * Tolerates gaps and overlaps, so it can be asked before a method that would throw on them.
   */
  isInForce(day: Date): boolean {
    return this.NgapRules.some((rule) => rule.isApplicable(day));
  }

  /** The day itself where the act is in force, or else its last day before, or its first one. */
  toDayInForce(day: Date): Date {
    if (this.isInForce(day)) return day;
    // Open rules and rules that end after the day contribute nothing. With rules for 2020 to 2021
    // and from 2023 on, 1 June 2022 gives 31 December 2021.
    const ends = this.NgapRules.flatMap(({ EndApplicationDate: end }) =>
      Dates.isNullOrEmpty(end) || end > day ? [] : end,
    );
    // A day in 2019 precedes every end in that example, so the earliest start, in 2020, is taken.
    // An act without rules gives the day back.
    return max(ends) ?? min(this.NgapRules, ({ StartApplicationDate }) => StartApplicationDate) ?? day;
  }

  /** The latest first. */
  getOrdereNgapRules(): NgapRule[] {
    // A missing list gives an empty result, and a missing entry doesn't stop the sort.
    return orderByDescending(this.NgapRules ?? [], (rule) => rule?.StartApplicationDate);
  }

  /**
   * Like the date methods below, it throws on a day without exactly one rule; toDayInForce can
   * first move the day to one in force, where the act has one.
   */
  defaultAllowanceCode(date: Date): string {
    return this.getProperRule(date).defaultAllowanceCode;
  }

  isExtraCare(date: Date): boolean {
    return this.getProperRule(date).isExtraCare();
  }

  isTravelAllowanceForbidden(date: Date): boolean {
    return this.getProperRule(date).isTravelAllowanceForbidden();
  }

  isNightIncreaseForbidden(date: Date): boolean {
    return this.getProperRule(date).isNightIncreaseForbidden();
  }

  isPublicHolidayIncreaseForbidden(date: Date): boolean {
    return this.getProperRule(date).isPublicHolidayIncreaseForbidden();
  }

  /** Whether the act is priced outside the nomenclature. */
  isHnBased(): boolean {
    // The list must consist of this code alone: with a second code beside it, the answer is false.
    // It is read from the latest rule, hence no date.
    return this.UI_AllowanceCodeList === AllowanceCode.HN;
  }

  /** Whether it is a physiotherapist's assessment. */
  isBdk(): boolean {
    return this.NgapName.startsWith("BDK");
  }
}
