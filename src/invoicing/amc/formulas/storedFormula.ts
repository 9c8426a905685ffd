/*
 * Writes a chosen formula to a support, changes the parameters of a stored one and finds the one
 * that a scheme imposes. Changes to existing records go through setPropertyValue, so that an open
 * form follows them. Nothing here saves to the server.
 */
import { DefaultAmcFormulaCode } from "../../../codes/amcPhase/DefaultAmcFormulaCode.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { AmcSupportFormula } from "../../../records/amc/formulas/AmcSupportFormula.js";
import { getAmcFormula } from "../../../records/amc/getAmcFormula.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { engine } from "../../../shared.js";
import { AmcSupportFormulaSelectionContext } from "./AmcSupportFormulaSelectionContext.js";

/**
 * Id and TimeStampDatas are left out on purpose of the copy: a record S1 with the stamp 7 keeps
 * both while its code goes from 020 to 010.
 */
const formulaFields = [
  "FormulaCode",
  "FormulaExpression",
  "FormulaLabel",
  "FormulaParamCount",
  "FormulaParamValues",
  "StsFormula",
] as const;

/** The convention is kept even without a formula, which the card may hold. A stored formula keeps its record. */
export function storeFormula(
  support: AmcSupportBase,
  conventionKey: string | null,
  formula: AmcFormula | null | undefined,
): void {
  setPropertyValue(support, "SelectedConventionCompositeKey", conventionKey);
  // Clears a former formula as well, after the convention has been set.
  if (!formula) {
    setPropertyValue(support, "AmcSupportFormula", null);
    return;
  }
  // An existing record is filled again and not replaced, so whoever holds it sees the new choice.
  const target = support.AmcSupportFormula ?? newFormulaOf(support);
  setPropertyValue(support, "AmcSupportFormula", target);
  const chosen = formula.toAmcSupportFormula();
  for (const name of formulaFields) setPropertyValue(target, name, chosen[name]);
}

function newFormulaOf(support: AmcSupportBase): AmcSupportFormula {
  const formula = new AmcSupportFormula();
  formula.Id = support.Id;
  // The formula follows its support: inside an observed form it must be observable too, or the
  // fields set afterwards would go unnoticed.
  return isObservableObject(support) ? toObservable(formula) : formula;
}

export function editAmcSupportFormulaParams(
  stored: AmcSupportFormula | null | undefined,
  callback: (isEdited: boolean) => void,
): void {
  // Thrown at once, before the editor opens, and the callback isn't called.
  if (!stored) throw new ArgumentNullException("_amcSupportFormula");
  // The editor gets a formula converted from the stored one, so giving up leaves the stored values
  // as they were.
  engine.AmcFormulaParamsEditor.editParams(stored.toAmcFormula(), (isEdited, formula) => {
    if (isEdited) {
      // Only the parameters are taken over, and the code, label and expression stay.
      const { FormulaParamCount, FormulaParamValues } = formula.toAmcSupportFormula();
      setPropertyValue(stored, "FormulaParamCount", FormulaParamCount);
      setPropertyValue(stored, "FormulaParamValues", FormulaParamValues);
    }
    callback(isEdited);
  });
}

/** Looks up, in the server's table, the formula that the support's scheme imposes. It has no `Id` yet. */
export function getDefaultAmcSupportFormula(
  support: AmcSupportBase,
  callback: (isFound: boolean, formula: AmcSupportFormula | null) => void,
): void {
  const code = support.getDefaultAmcFormulaCode();
  // Answers without a request when no formula is imposed.
  if (code === DefaultAmcFormulaCode.None) {
    callback(false, null);
    return;
  }
  AmcSupportFormulaSelectionContext.load(null, (_, tables) => {
    // After a failed load the list is empty, so the outcome is the same as for a code that the
    // table lacks: false and null.
    const formula = getAmcFormula(tables?.amcFormulas ?? [], code);
    callback(formula !== null, formula?.toAmcSupportFormula() ?? null);
  });
}
