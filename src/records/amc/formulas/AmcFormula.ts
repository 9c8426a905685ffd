import { AmcFormulaParamSeparator } from "../../../codes/amcPhase/AmcFormulaParamSeparator.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import { AmcFormulaItem } from "./AmcFormulaItem.js";
import { AmcFormulaParam } from "./AmcFormulaParam.js";
import { AmcSupportFormula } from "./AmcSupportFormula.js";
import * as calculation from "./calculation.js";
import * as formulaTexts from "./formulaTexts.js";
import * as stsGroups from "./stsGroups.js";

/** How the complementary part of an act follows from its amounts, by the server's table or by the STS. */
export class AmcFormula extends WithOperations(AmcFormulaItem, calculation, formulaTexts, stsGroups) {
  /** Missing where the STS only gave the valued text. */
  AmcFormulaParams?: AmcFormulaParam[] | null;
  /** The STS prices this formula, not the engine. */
  amcFormulaSts = false;
  /** The STS returned it for one act, not for the whole invoice. */
  isInvoiceItemAmcFormula = false;
  /** The formula with its values, as the STS wrote it. */
  valuedExpression?: string | null;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), AmcFormulaParams: new CtorMappingInfoArray(AmcFormulaParam) };
  }

  override getFilterValue(): string | null | undefined {
    return this.Expression;
  }

  getParamValuesString(): string {
    const params = this.AmcFormulaParams ?? [];
    return params.map((param) => param.getPropertiesString()).join(AmcFormulaParamSeparator.Param);
  }

  /** The record has no `Id` yet: it takes that of the support which receives it. */
  toAmcSupportFormula(): AmcSupportFormula {
    const packed = new AmcSupportFormula();
    packed.StsFormula = this.amcFormulaSts;
    packed.FormulaCode = this.Code;
    packed.FormulaExpression = this.Expression;
    packed.FormulaLabel = this.Text;
    packed.FormulaParamCount = this._getParamCount();
    packed.FormulaParamValues = this.getParamValuesString();
    return packed;
  }

  protected override _getParamCount(): number {
    return this.AmcFormulaParams?.length ?? 0;
  }
}
