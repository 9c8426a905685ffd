/*
 * Holds the values of an act for one period and answers questions about them. Many fields have
 * three states, where null means that the rule says nothing: the methods then fall back on the
 * allowance code, on false or on a neutral text. The codes are stored as one separated text and
 * split again at each call, so a change to the list takes effect at once.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { NgapState } from "../../../codes/acts/NgapState.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import { NgapRuleComparerDetail } from "./NgapRuleComparerDetail.js";

export const allowanceCodeSeparator = ";";

/** What an act of the nomenclature is worth, and what it allows, over one period. */
export class NgapRule extends MedicalObject {
  /**
   * Months count from zero, so this is 1 January. With no end date either, a new rule holds from
   * then on.
   */
  StartApplicationDate = new Date(1900, 0, 1);
  Designation = "";
  BodyPart: string | null = null;
  /** "AMK;AMC". */
  AllowanceCodeList = "";
  Coefficient = 0;
  /** The act only supplements another one. */
  ExtraCare: boolean | null = false;
  /** Null leaves it to the allowance code. */
  AgreementRequired: boolean | null = null;
  Notes: string | null = null;
  DefaultRatio: Ratio = Ratio.Automatic;
  AmoSupportedActCount: number | null = null;
  AmoSupportedDurationCount: number | null = null;
  /** Acts, days, weeks, months or years. */
  AmoSupportedDurationType: number | null = null;
  AddMauAllowance: boolean | null = null;
  AddMciAllowance: boolean | null = null;
  /**
   * Null and false stay distinct in the data, but the method that reads this field treats both as
   * not forbidden.
   */
  NightIncreaseForbidden: boolean | null = null;
  PublicHolidayIncreaseForbidden: boolean | null = null;
  TravelAllowanceForbidden: boolean | null = null;
  IfdCode: string | null = null;
  GroupTreatmentAllowed: boolean | null = null;
  ParallelTreatmentForbidden: boolean | null = null;
  /** Null allows no control visit. */
  AmoSupportedExtraVisitCount: number | null = null;

  /**
   * From here on the fields have no initial value, so a new rule leaves them undefined until they
   * are set.
   */
  NgapId?: string | null;
  /** The last day of the rule. */
  EndApplicationDate?: Date | null;
  ActivationState?: NgapState;
  Quantity?: number | null;
  /** The fee of an act outside the nomenclature. */
  SinglePrice?: number | null;

  /** The code that a new care act takes. */
  get defaultAllowanceCode(): string {
    // The order of the list matters, since its first code is the default. A list without codes
    // gives None.
    return this.getAllowanceCodes()[0] ?? AllowanceCode.None;
  }

  get defaultIfdCode(): string {
    // An empty text falls back on IFA just as null does.
    return this.IfdCode || AllowanceCode.IFA;
  }

  override ctorMappings(received: unknown): CtorMappings {
    // Forces free text to stay text: a note such as "2024-03-05" would otherwise risk being read
    // as a date.
    const text = new CtorMappingInfoObject(String);
    return { ...super.ctorMappings(received), Designation: text, BodyPart: text, Notes: text };
  }

  /**
   * Both the first and the last day belong to the period, and a missing end leaves it open.
   */
  isApplicable(day: Date): boolean {
    return Dates.isBetween(day, this.StartApplicationDate, this.EndApplicationDate);
  }

  getAllowanceCodes(): string[] {
    // Copes with a null list, blanks around codes and doubled separators: "AMK;; AMC" gives AMK
    // and AMC.
    return (this.AllowanceCodeList ?? "")
      .split(allowanceCodeSeparator)
      .map((code) => code.trim())
      .filter((code) => code);
  }

  isAllowanceCodeInList(code: string | null | undefined): boolean {
    // A missing code becomes an empty text, which the list can't contain because empty entries are
    // dropped.
    return this.getAllowanceCodes().includes(code ?? "");
  }

  isManyAllowanceCodes(): boolean {
    return this.getAllowanceCodes().length > 1;
  }

  isExtraCare(): boolean {
    return this.ExtraCare ?? false;
  }

  isNightIncreaseForbidden(): boolean {
    return this.NightIncreaseForbidden ?? false;
  }

  isPublicHolidayIncreaseForbidden(): boolean {
    return this.PublicHolidayIncreaseForbidden ?? false;
  }

  isTravelAllowanceForbidden(): boolean {
    return this.TravelAllowanceForbidden ?? false;
  }

  isAmoSupportedExtraVisitCount(): boolean {
    // A count of zero still answers true; only null and undefined count as absent.
    return this.AmoSupportedExtraVisitCount != null;
  }

  isAgreementRequirementPossible(mayCodeNeedAgreement: boolean | null | undefined): boolean {
    // The operator matters: a false in the rule must win over a true of the code, which a logical
    // "or" would reverse. With both unset, the answer is false.
    return this.AgreementRequired ?? mayCodeNeedAgreement ?? false;
  }

  isIfdCode(): boolean {
    return !!this.IfdCode;
  }

  /** Packages have a travel allowance of their own. */
  isIfiDefaultIfdCode(): boolean {
    // The checks are taken off their object and called on their own, so they must not depend on
    // "this".
    const { isIfiCode, isBsxCode, isPaiCode, isMipCode } = AllowanceCode;
    const code = this.defaultAllowanceCode;
    // Uses the travel code that the rule really holds, not the default one, and then only the
    // first allowance code. A package code further down the list has no effect.
    return isIfiCode(this.IfdCode) || isBsxCode(code) || isPaiCode(code) || isMipCode(code);
  }

  getBodyPartText(): string {
    return this.BodyPart ?? "/";
  }

  getGroupTreatmentText(): string {
    // Null has to be sorted out first, or it would be shown as a prohibition.
    if (this.GroupTreatmentAllowed == null) return "/";
    return this.GroupTreatmentAllowed ? "possible" : "interdit";
  }

  getParallelTreatmentText(): string {
    if (this.ParallelTreatmentForbidden == null) return "/";
    // The field states a prohibition, so the words stand the other way round than for group
    // treatment.
    return this.ParallelTreatmentForbidden ? "interdit" : "possible";
  }

  buildComparerDetail(): NgapRuleComparerDetail {
    return new NgapRuleComparerDetail();
  }
}
