import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import type { AmcFormulaParam } from "../../../records/amc/formulas/AmcFormulaParam.js";

/** The screen on which the values of a formula's parameters are entered. */
export class EditFormulaParamsModel {
  allParams: AmcFormulaParam[];
  title: string;

  constructor(formula: AmcFormula) {
    this.allParams = formula.AmcFormulaParams ?? [];
    this.title = `Paramètres de la formule${formula.amcFormulaSts ? " STS" : ""} ${formula.Code ?? ""}`;
  }

  getVisibleParams(): AmcFormulaParam[] {
    return this.allParams.filter((param) => param.topVisible());
  }

  /** The event of a row holds its parameter. */
  applyDefaultValue({ data: param }: { readonly data: AmcFormulaParam }): void {
    setPropertyValue(param, "val", param.DefaultValue);
  }
}
