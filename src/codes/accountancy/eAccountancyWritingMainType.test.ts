/*
 * Checks the French names of the main writing types through getName, with and without article, in
 * singular and plural.
 */
import { expect, test } from "vitest";
import { eAccountancyWritingMainType, eAccountancyWritingMainTypeHelper } from "./eAccountancyWritingMainType.js";

const { Expense, VariousOperation, FinancialMovement } = eAccountancyWritingMainType;

// VariousOperation covers the elided article; FinancialMovement shows that both words take the
// plural.
test.each([
  [Expense, false, false, "dépense"],
  [Expense, true, true, "les dépenses"],
  [VariousOperation, true, false, "l'opération diverse"],
  [FinancialMovement, false, true, "mouvements financiers"],
  [FinancialMovement, true, false, "le mouvement financier"],
])("the name of the main type %i, with its article: %s, plural: %s", (type, withPrefix, plural, name) => {
  expect(eAccountancyWritingMainTypeHelper.getName(type, withPrefix, plural)).toBe(name);
});
