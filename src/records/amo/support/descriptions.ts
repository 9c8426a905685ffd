import { isSameValue } from "../../../foundation/objects/comparer.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import { RightsPeriod } from "../../amc/rights/RightsPeriod.js";
import * as AmoHelper from "../AmoHelper.js";
import type { AmoSupportBase } from "./AmoSupportBase.js";

export function getAmoDescription(this: AmoSupportBase): string {
  return AmoHelper.getAmoDescription(this.Amo);
}

export function isAmoSupportDescription(this: AmoSupportBase): boolean {
  return this.Amo != null;
}

/** Markup: a sentence, or in the short form a list. The rate needs the coverage tables. */
export function getAmoSupportDescription(
  this: AmoSupportBase,
  context?: AmoRateGettingContext | null,
  isShort = false,
): string {
  const text = this.AmoCoverageText;
  const rate =
    text && context
      ? context.getAmoRateAndExemptionCodeHtmlTextFromCoverageText(
          text,
          this.getRegimeCode() ?? "",
          Boolean(this.LocalPlan),
          true,
          true,
        )
      : null;
  return isShort ? toList(this, rate) : toSentence(this, rate);
}

/** Of the fund only the code counts, not its name or its record. */
export function isSameAmoSupportDescription(this: AmoSupportBase, other: AmoSupportBase): boolean {
  const flags = ["AldBeneficiary", "LocalPlan", "WarPensioner"] as const;
  const values = ["AldBeneficiaryBegin", "AldBeneficiaryEnd", "AmoCoverageText"] as const;
  return (
    this.getAmoCode() === other.getAmoCode() &&
    flags.every((name) => !this[name] === !other[name]) &&
    values.every((name) => isSameValue(this[name], other[name]))
  );
}

function toList(support: AmoSupportBase, rate: string | null): string {
  const { LocalPlan, AldBeneficiary, WarPensioner } = support;
  let text = `- Code AMO : ${escapeText(support.Amo?.getAmoCode(" ") ?? "")}<br/>`;
  if (LocalPlan) text += "- <strong>Régime local</strong> Alsace-Moselle<br/>";
  if (AldBeneficiary) text += `- <strong>Protocole ALD</strong>${aldPeriodText(support)}<br/>`;
  if (WarPensioner && (LocalPlan || AldBeneficiary)) text += "- <strong>Pensionné de guerre</strong><br/>";
  return rate === null ? text : `${text}- Prise en charge de ${rate}`;
}

function toSentence(support: AmoSupportBase, rate: string | null): string {
  const benefits: string[] = [];
  if (support.LocalPlan) benefits.push("du <strong>régime local</strong> Alsace-Moselle");
  if (support.AldBeneficiary) benefits.push(`du <strong>protocole ALD</strong>${aldPeriodText(support)}`);
  const clauses = [`Rattaché à la caisse ${escapeText(support.getAmoDescription())}`];
  if (benefits.length) clauses.push(`bénéficiaire ${benefits.join(" et ")}`);
  if (benefits.length && support.WarPensioner) clauses.push("<strong>pensionné de guerre</strong>");
  if (rate !== null) clauses.push(`avec une prise en charge de ${rate}.`);
  return clauses.join(", ");
}

function aldPeriodText(support: AmoSupportBase): string {
  const text = new RightsPeriod(support.AldBeneficiaryBegin, support.AldBeneficiaryEnd).toText();
  return text && ` ${text}`;
}
