import { memberwiseClone } from "../../../foundation/objects/copying.js";
import { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { AmcFormulaParam } from "../../../records/amc/formulas/AmcFormulaParam.js";

/** A formula to change: the table's serves every invoice of the run, and an applied one several acts. */
export function copyFormula(formula: AmcFormula): AmcFormula {
  const copy = memberwiseClone<AmcFormula>(formula, AmcFormula);
  copy.AmcFormulaParams &&= Array.from(copy.AmcFormulaParams, (param) => memberwiseClone(param, AmcFormulaParam));
  return copy;
}
