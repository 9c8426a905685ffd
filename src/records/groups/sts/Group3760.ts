import { toInteger } from "../../../foundation/texts/conversions.js";
import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import type { AmcFormulaParam } from "../../amc/formulas/AmcFormulaParam.js";
import { GroupSTSOutParam } from "./GroupSTSOutParam.js";
import { newStsFormula } from "./newStsFormula.js";
import { readField } from "./numberedFields.js";
import { With3790 } from "./With3790.js";

const firstParamField = 6;
const fieldsPerParam = 4;

/** A formula that the STS offer. */
export class Group3760 extends With3790 {
  /** The line that it is offered for, or 0 for the whole invoice. */
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  P04: string | null = null;
  /** The count of the parameters, which follow. */
  P05: string | null = null;

  toAmcFormula(): AmcFormula {
    const AmcFormulaParams = Array.from({ length: toInteger(this.P05) }, (_, i) =>
      this.readParam(firstParamField + fieldsPerParam * i),
    );
    return newStsFormula({ Code: this.P02, Text: this.P03, Expression: this.P04, AmcFormulaParams });
  }

  /** The tops are taken from the position that has the field's number. Without a common top, nothing is restricted. */
  private readParam(field: number): AmcFormulaParam {
    const texts = Array.from({ length: fieldsPerParam }, (_, i) => readField(this, field + i));
    const param = new GroupSTSOutParam(...texts).toAmcFormulaParam();
    param.stsTops = this.G3790?.getCompiledTops(field, fieldsPerParam) ?? "";
    return param;
  }
}
