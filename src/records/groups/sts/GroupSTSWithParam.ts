/*
 * Reads and writes a formula stored as numbered fields, whose layout hangs on the position of the
 * count. Subclasses give that position; the formula's number lies just before it and the
 * parameters follow in pairs. Both toAmcFormula and addParam rely on the stored count to know how
 * many pairs there are.
 */
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import { getFsvFieldValueString } from "../formats/fsvFields.js";
import type { Group3715or3725 } from "./Group3715or3725.js";
import { GroupSTSInParam } from "./GroupSTSInParam.js";
import { newStsFormula } from "./newStsFormula.js";
import { readField, writeField } from "./numberedFields.js";
import { With3790 } from "./With3790.js";

/** A formula that is applied: its number, the count of its parameters, then the number and the value of each. */
export abstract class GroupSTSWithParam extends With3790 {
  P01: string | null = null;
  P02: string | null = null;

  protected abstract getCountField(): number;

  getParams(): GroupSTSInParam[] {
    return Array.from({ length: this.getParamCount() }, (_, i) => {
      const field = this.getParamField(i);
      return new GroupSTSInParam(readField(this, field), readField(this, field + 1));
    });
  }

  addParam(number: number | string, value: string): void {
    // Taken before the count is raised: the old count is the index of the new pair.
    const index = this.getParamCount();
    const field = this.getParamField(index);
    writeField(this, this.getCountField(), getFsvFieldValueString(index + 1, 2));
    writeField(this, field, typeof number === "string" ? number : getFsvFieldValueString(number, 2));
    writeField(this, field + 1, value);
  }

  toAmcFormula(label?: Group3715or3725 | null): AmcFormula {
    // The label group brings the written-out expression; without it, a blank formula is filled.
    const formula = label?.toAmcFormula() ?? newStsFormula();
    formula.Code = readField(this, this.getCountField() - 1);
    formula.AmcFormulaParams = this.getParams().map((param) => param.toAmcFormulaParam());
    formula.ParamCount = formula.AmcFormulaParams.length;
    return formula;
  }

  private getParamCount(): number {
    return toInteger(readField(this, this.getCountField()));
  }

  private getParamField(index: number): number {
    // With the count in field 3, the pairs start at fields 4, 6, 8; with it in field 2, at 3, 5,
    // 7.
    return this.getCountField() + 1 + 2 * index;
  }
}
