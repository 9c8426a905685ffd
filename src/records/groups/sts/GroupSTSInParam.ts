/*
 * Holds the number and raw value of one applied parameter, and converts them into an
 * AmcFormulaParam whose name and value type are both looked up from the number.
 */
import { AmcFormulaParamCodeHelper } from "../../../codes/amcPhase/AmcFormulaParamCode.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { engine } from "../../../shared.js";
import type { AmcFormulaParam } from "../../amc/formulas/AmcFormulaParam.js";

/** A parameter of a formula that is applied. */
export class GroupSTSInParam {
  number: number;

  constructor(
    number = "",
    /** A percentage or an amount, in hundredths. */
    public value = "",
  ) {
    this.number = toInteger(number);
  }

  toAmcFormulaParam(): AmcFormulaParam {
    const param = new engine.AmcFormulaParam();
    param.Code = this.number;
    param.Name = AmcFormulaParamCodeHelper.toText(this.number);
    param.ValueType = AmcFormulaParamCodeHelper.toValueType(this.number);
    // The raw text "1250" becomes 12.5.
    param.val = toInteger(this.value) / 100;
    return param;
  }
}
