import * as Dates from "../../../foundation/dates/Dates.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { AmoCoverage } from "../coverages/AmoCoverage.js";
import type { AmoSupportBase } from "./AmoSupportBase.js";

export function isAldCoverageText(this: AmoSupportBase): boolean {
  return AmoCoverage.isAldBeneficiary(textOf(this));
}

export function isMaternityCoverageText(this: AmoSupportBase): boolean {
  return AmoCoverage.isMaternity(textOf(this));
}

export function isLocalPlanCoverageText(this: AmoSupportBase): boolean {
  return AmoCoverage.isLocalPlan(textOf(this));
}

export function isMaxRateCoverageTextExceptForAld(this: AmoSupportBase): boolean {
  return AmoCoverage.isMaxRateExceptForAld(textOf(this));
}

export function isFsvExemptionCoverageText(this: AmoSupportBase): boolean {
  return AmoCoverage.isFsvExemption(textOf(this));
}

export function isAskingForSncfPrescriber(this: AmoSupportBase): boolean {
  return AmoCoverage.isAskingForSncfPrescriber(textOf(this));
}

export function isAldBeneficiary(this: AmoSupportBase, refDate?: Date | null): boolean {
  return this.isAldCoverageText() && (!refDate || this.isAldBeneficiaryPeriod(refDate));
}

/** Without the flag, the missing bounds would give everyone the full rate. */
export function isAldBeneficiaryPeriod(this: AmoSupportBase, date: Date): boolean {
  return Boolean(this.AldBeneficiary) && Dates.isBetween(date, this.AldBeneficiaryBegin, this.AldBeneficiaryEnd);
}

export function isMaternityPeriod(this: AmoSupportBase, refDate: Date): boolean {
  return Boolean(this.ChildBirthAtOtherDate) && Dates.isBetween(refDate, null, this.MaternityRiskEndDate);
}

export function clearVitaleCoverageDatas(this: AmoSupportBase): void {
  for (const name of vitaleCoverageFields) setPropertyValue(this, name, null);
}

const vitaleCoverageFields = [
  "AmoRightsDocumentType",
  "AmoCoverageText",
  "AmoCoverageEnd",
  "AldBeneficiary",
  "AldBeneficiaryBegin",
  "AldBeneficiaryEnd",
  "LocalPlan",
] as const;

const textOf = (support: AmoSupportBase) => support.AmoCoverageText ?? "";
