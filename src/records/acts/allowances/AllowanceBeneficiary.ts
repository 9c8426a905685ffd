import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { ForcageIndic3 } from "../../../codes/invoices/ForcageIndic3.js";
import { BeneficiaryType, BeneficiaryTypeHelper } from "../../../codes/people/patients/BeneficiaryType.js";
import { addMonths, addYears } from "../../../foundation/dates/arithmetic.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { InputProblem } from "../../core/InputProblem.js";
import { AllowanceObject } from "./AllowanceObject.js";

/** Years and months, as in "7:6". A missing or empty age is an open end. */
type Age = string | null | undefined;
type AgeRange = readonly [minimum: Age, maximum: Age];

const separator = ":";

/** A row can't hold two ranges, so those of the MIP are fixed: under 7, and from 80 on. */
const mipRanges: readonly AgeRange[] = [
  [null, "7:0"],
  ["80:0", null],
];

/** Table 3: the beneficiaries and the ages for which a code may be invoiced. */
export class AllowanceBeneficiary extends AllowanceObject {
  static readonly ageYearsAndMonthsSeparator = separator;

  override $$buildNewOnClient = true;
  BeneficiaryType: BeneficiaryType = BeneficiaryType.None;
  /** The patient has reached this age. */
  AgeMinimum: string | null = null;
  /** The patient has not yet reached this age. */
  AgeMaximum: string | null = null;
  StartApplicationDate?: Date | null;
  EndApplicationDate?: Date | null;

  static buildAge(years: number, months: number): string {
    return `${years}${separator}${months}`;
  }

  isAgeCompatible(birthday: Date, actDate: Date): boolean {
    return rangesOf(this).some((range) => this.isAgeCompatibleCore(birthday, actDate, ...range));
  }

  isAgeCompatibleCore(birthday: Date, actDate: Date, minimum: Age, maximum: Age): boolean {
    if (!maximum) return actDate >= dayOfAge(birthday, minimum);
    return actDate < dayOfAge(birthday, maximum) && (!minimum || actDate >= dayOfAge(birthday, minimum));
  }

  getMinimumAgeInMonths(): number {
    return Math.min(...rangesOf(this).map(([minimum]) => toMonths(minimum)));
  }

  getMinimumAgeInYears(): number {
    return this.getMinimumAgeInMonths() / 12;
  }

  getMaximumAgeInMonths(): number | null {
    const maximums = rangesOf(this).map(([, maximum]) => maximum);
    return maximums.every((maximum) => maximum) ? Math.max(...maximums.map(toMonths)) : null;
  }

  getMaximumAgeInYears(): number | null {
    const months = this.getMaximumAgeInMonths();
    return months === null ? null : months / 12;
  }

  /** The ages of the MIP aren't the table's, so the insurer isn't told when they are overridden. */
  getAgeForcingIndicator(): ForcageIndic3 {
    return AllowanceCode.isMipCode(this.AllowanceCode) ? ForcageIndic3.None : ForcageIndic3.C;
  }

  getAgeRangeText(): string {
    return rangesOf(this)
      .map((range) => this.getAgeRangeTextCore(...range))
      .join(" ou ");
  }

  getAgeRangeTextCore(minimum: Age, maximum: Age): string {
    if (!minimum) return maximum ? `moins de ${toAgeText(maximum)}` : "";
    return maximum ? `entre ${toAgeText(minimum)} et ${toAgeText(maximum)}` : `au moins ${toAgeText(minimum)}`;
  }

  uiGetAgeMinimumText(): string | null {
    return toAgeText(this.AgeMinimum);
  }

  uiGetAgeMaximumText(): string | null {
    return toAgeText(this.AgeMaximum);
  }

  getBeneficiaryTypeText(): string {
    return BeneficiaryTypeHelper.toText(this.BeneficiaryType);
  }

  protected override findInputProblem(): InputProblem | null {
    const problem = super.findInputProblem();
    if (problem || (this.BeneficiaryType ?? BeneficiaryType.None) !== BeneficiaryType.None) return problem;
    return ["BeneficiaryType", "Vous devez sélectionner la qualité du bénéficiaire.", "Qualité du bénéficiaire requis"];
  }

  /** The form gives zero years and zero months for a bound that was left out. */
  protected override normalizeInputs(): void {
    const noAge = AllowanceBeneficiary.buildAge(0, 0);
    if (!this.AgeMinimum || this.AgeMinimum === noAge) this.AgeMinimum = null;
    if (!this.AgeMaximum || this.AgeMaximum === noAge) this.AgeMaximum = null;
  }
}

const rangesOf = (row: AllowanceBeneficiary): readonly AgeRange[] =>
  AllowanceCode.isMipCode(row.AllowanceCode) ? mipRanges : [[row.AgeMinimum, row.AgeMaximum]];

function readAge(age: Age): { years: number; months: number } {
  const [years, months] = age?.split(separator) ?? [];
  return { years: toInteger(years), months: toInteger(months) };
}

function toMonths(age: Age): number {
  const { years, months } = readAge(age);
  return 12 * years + months;
}

function dayOfAge(birthday: Date, age: Age): Date {
  const { years, months } = readAge(age);
  return addMonths(addYears(birthday, years), months);
}

/** Months are only told of a child under one year. */
function toAgeText(age: Age): string | null {
  if (age == null) return null;
  const parts = age.split(separator);
  if (parts.length !== 2) return "";
  return toInteger(parts[0]) > 0 ? `${parts[0]} ans` : `${parts[1]} mois`;
}
