/*
 * Holds the four raw texts of one offered parameter and converts them into an AmcFormulaParam. The
 * name is looked up from the number, but the value type is the one received.
 */
import { AmcFormulaParamCodeHelper } from "../../../codes/amcPhase/AmcFormulaParamCode.js";
import { AmcFormulaParamValueType } from "../../../codes/amcPhase/AmcFormulaParamValueType.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { engine } from "../../../shared.js";
import type { AmcFormulaParam } from "../../amc/formulas/AmcFormulaParam.js";

/** A parameter of a formula that the STS offer. */
export class GroupSTSOutParam {
  number: number;

  constructor(
    number = "",
    public libelle = "",
    public type = "",
    public defaultValue = "",
  ) {
    this.number = toInteger(number);
  }

  /** Only the default of a percentage is in hundredths. */
  toAmcFormulaParam(): AmcFormulaParam {
    const param = new engine.AmcFormulaParam();
    param.Name = AmcFormulaParamCodeHelper.toText(this.number);
    param.Code = this.number;
    param.ValueType = this.type as AmcFormulaParamValueType;
    // "7000" becomes 70 for a percentage and stays 7000 for another type.
    param.DefaultValue = toInteger(this.defaultValue) / (this.type === AmcFormulaParamValueType.Percent ? 100 : 1);
    return param;
  }
}
