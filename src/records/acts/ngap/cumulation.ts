/*
 * Answers how an act combines with others when they are invoiced together. The functions take the
 * act as `this`, and the yes-or-no and rank questions go straight to the speciality's rules in the
 * shared engine, so nothing is decided here. The same rules also feed the French HTML notes shown
 * to the user. The engine is read at each call, so it must be in place before any of these
 * functions runs.
 */
import type { Rank } from "../../../codes/acts/Rank.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { engine, globals } from "../../../shared.js";
import type { Ngap } from "./Ngap.js";

// The speciality's rules aren't symmetric: this act always comes first.

export function isCumulableAtFullRateWith(this: Ngap, other: Ngap): boolean {
  return engine.NgapEngine.SpecificRules.isCumulableAtFullRate(this, other);
}

export function isIncompatibleWith(this: Ngap, other: Ngap, date: Date): boolean {
  return engine.NgapEngine.SpecificRules.isIncompatible(this, other, date);
}

export function isAmxConversionApplicable(this: Ngap, packageAct: Ngap, date: Date, type: ePrescriptionType): boolean {
  return engine.NgapEngine.SpecificRules.isAmxConversionApplicable(this, packageAct, date, type);
}

export function getCumulableWithPackageStartingNgapRank(
  this: Ngap,
  packageAct: Ngap,
  date: Date,
  type: ePrescriptionType,
): Rank {
  return engine.NgapEngine.SpecificRules.getCumulableWithPackageStartingNgapRank(this, packageAct, date, type);
}

/** The notes on how the act is invoiced beside others today, numbered when there are several. */
export function getInvoicingSpecificRuleTextHtmls(this: Ngap): string[] {
  const { SpecificRules } = engine.NgapEngine;
  const { dateNow } = globals.KelmConfig;
  const name = this.NgapName;
  // The full-rate list is asked by name alone. The packages are asked for today's date and a
  // standard prescription, and the incompatibility is tested against today's date before its text
  // is used.
  const cumulated = SpecificRules.getFullRateCumulNgapNames(name);
  const packages = SpecificRules.getIncludedInPackageNgapNames(name, dateNow, ePrescriptionType.Standard);
  const incompatibility = SpecificRules.getIncompatibilityRule(name);

  const texts: string[] = [];
  // The lookups above need the name as it is stored, so the escaping applies to the copy that goes
  // into the markup.
  const act = `<strong>${escapeText(name)}</strong>`;
  if (cumulated.length) texts.push(`L'acte ${act} se cumule à taux plein avec ${listActs(cumulated, "l'", "les ")}.`);
  if (packages.length) texts.push(describeInclusion(act, packages));
  if (incompatibility?.isApplicableAtDate(dateNow)) texts.push(incompatibility.getRuleHtmlDescription(name));
  // A single note stays without a number, two become "1) ..." and "2) ...", and an act without
  // notes gives an empty array.
  return texts.length > 1 ? texts.map((text, i) => `${i + 1}) ${text}`) : texts;
}

/**
 * The caller passes the article because it depends on the words before it: with "de l'" and "des
 * ", one name gives "de l'acte" and two names give "des actes".
 */
const listActs = (names: readonly string[], singular: string, plural: string): string =>
  `${names.length > 1 ? `${plural}actes` : `${singular}acte`} <strong>${names.join(", ")}</strong>`;

function describeInclusion(act: string, packages: readonly string[]): string {
  // A single package is named in the sentence, while several are referred back to the list just
  // given. Reading the first element relies on the caller having checked that the list isn't
  // empty.
  const other = packages.length > 1 ? "l'un de ces actes" : `l'acte « ${packages[0]} »`;
  return (
    `L'acte ${act} est <strong>inclus dans</strong> la cotation ${listActs(packages, "de l'", "des ")}.<br/>` +
    `=> Lors de la <strong>facturation</strong>, si une <strong>séance de soins</strong> contient l'acte ${act} et <strong>${other}</strong>, ` +
    "il est <strong>facturé</strong> en <strong>Gratuit</strong> (pas d'honoraires) <strong>lorsque</strong> la <strong>règle</strong> de facturation est <strong>Automatique</strong>."
  );
}
