/*
 * Tells in French how an act's rules changed over time. It relies on getOrdereNgapRules putting
 * the latest rule first: each rule is compared with its right-hand neighbour, and the last one,
 * having none, counts as the creation. The short form only dates the latest rule, while the full
 * one describes each rule in turn.
 */
import { NgapState } from "../../../codes/acts/NgapState.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { toOuiNon } from "../../../foundation/dates/formatDate.js";
import { first } from "../../../foundation/lists/elements.js";
import { getDifferences } from "../../../foundation/objects/getDifferences.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Ngap } from "./Ngap.js";
import type { NgapRule } from "./NgapRule.js";

export function getInfoHistory(this: Ngap, fullInfo: boolean): string {
  if (fullInfo) return this.getFullDescriptionOfHistory();
  // The start is compared with the present moment, so a rule that begins tomorrow is announced as
  // coming, and one that began at midnight today as past.
  const start = first(this.getOrdereNgapRules()).StartApplicationDate;
  return `L'acte ${start > new Date() ? "va évoluer" : "a évolué"} le ${Dates.getDefaultDateText(start)}`;
}

/** Markup, from the latest change back to the creation. */
export function getFullDescriptionOfHistory(this: Ngap): string {
  const rules = this.getOrdereNgapRules();
  if (rules.length < 2) return "Il n'y a pas eu de modification sur cet acte.";
  return rules.map((rule, i) => `${describeRule(rule, rules[i + 1])}\n`).join("");
}

function describeRule(rule: NgapRule, earlier: NgapRule | undefined): string {
  const start = Dates.getDefaultDateText(rule.StartApplicationDate);
  const isActive = rule.ActivationState !== NgapState.Deactivated;
  if (!earlier) return isActive ? `<b>Le ${start} :</b> \n - Création de l'acte` : "";
  // An empty text from describeChanges means that no compared value differs, and the `||` then
  // reports a mere activation. A deactivated rule is reported as such, without its differences.
  const changes = isActive ? describeChanges(rule, earlier) || "- Activation de l'acte" : " - Désactivation de l'acte";
  return `<b>A partir du ${start} :</b>\n${changes}\n`;
}

const describeChanges = (rule: NgapRule, earlier: NgapRule): string =>
  getDifferences(rule, earlier)
    .map(
      ({ propertyDescription, propertyValue, propertyOldValue }) =>
        `${propertyDescription} : ${write(propertyValue)} (avant ${write(propertyOldValue)})`,
    )
    .join("\n");

/**
 * Only null and undefined become "/"; a 0 is kept and written as "0".
 */
const write = (value: unknown): string =>
  typeof value === "boolean" ? toOuiNon(value) : escapeText(String(value ?? "/"));
