/*
 * Holds the fixed table of rule values that a comparison of two rules looks at, each with its
 * getter and the French words that open its line, and hands that one shared array out without
 * copying it.
 */
import type { InformationCompare } from "../../../foundation/objects/getDifferences.js";
import type { NgapRule } from "./NgapRule.js";

/**
 * The two flags fall back to false, so a rule that lacks one yields the same value as a rule where
 * it is false. Rule fields without an entry here, such as TravelAllowanceForbidden, are not part
 * of the table.
 */
const properties: readonly InformationCompare<NgapRule>[] = [
  { valueGetter: (rule) => rule.Designation, propertyDescription: "- La désignation de l'acte devient" },
  { valueGetter: (rule) => rule.Coefficient, propertyDescription: "- Le coefficient devient" },
  { valueGetter: (rule) => rule.AllowanceCodeList, propertyDescription: "- La liste des prestations devient" },
  { valueGetter: (rule) => rule.Quantity, propertyDescription: "- La quantité devient" },
  { valueGetter: (rule) => rule.SinglePrice, propertyDescription: "- Le prix devient" },
  { valueGetter: (rule) => rule.AddMciAllowance ?? false, propertyDescription: "- MCI autorisé" },
  { valueGetter: (rule) => rule.AddMauAllowance ?? false, propertyDescription: "- MAU autorisé" },
];

/** What the history of an act tells of the changes from one rule to the next. */
export class NgapRuleComparerDetail {
  getPropertiesToAnalyse(): readonly InformationCompare<NgapRule>[] {
    return properties;
  }
}
