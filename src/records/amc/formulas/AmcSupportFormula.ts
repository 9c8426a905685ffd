/*
 * Keeps a formula in flat fields and rebuilds the full one on demand. AmcFormula fills the record
 * when packing; toAmcFormula reverses this by splitting the parameter text, and getDescription
 * goes through that same path to get its expression. The count and the text must therefore change
 * together, or both methods throw.
 */
import { AmcFormulaParamSeparator } from "../../../codes/amcPhase/AmcFormulaParamSeparator.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { engine } from "../../../shared.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import type { AmcFormula } from "./AmcFormula.js";
import { AmcFormulaParam } from "./AmcFormulaParam.js";

/** The formula that a support keeps for its beneficiary, with the parameters packed in one text. It has its support's `Id`. */
export class AmcSupportFormula extends MedicalObject {
  StsFormula = false;
  FormulaCode?: string | null;
  FormulaLabel?: string | null;
  FormulaExpression?: string | null;
  FormulaParamCount = 0;
  FormulaParamValues?: string | null;

  toAmcFormula(): AmcFormula {
    // The class comes from the shared engine and its import is type-only, because AmcFormula.js
    // itself imports this module and a direct import would form a cycle.
    const formula = new engine.AmcFormula();
    formula.amcFormulaSts = this.StsFormula;
    formula.Code = this.FormulaCode;
    formula.Text = this.FormulaLabel;
    formula.Expression = this.FormulaExpression;
    formula.AmcFormulaParams = this.unpackParams();
    return formula;
  }

  getDescription(): string {
    const origin = this.StsFormula ? " (STS)" : "";
    return `Formule ${this.FormulaCode ?? ""}${origin} : Mt RC = ${this.toAmcFormula().getValuedExpression()}`;
  }

  private unpackParams(): AmcFormulaParam[] {
    if (!this.FormulaParamCount) return [];
    const texts = this.FormulaParamValues?.split(AmcFormulaParamSeparator.Param) ?? [];
    // A missing text yields no items, so a count above 0 throws here too.
    if (texts.length !== this.FormulaParamCount) {
      throw new InvalidOperationException(
        "Le nombre de paramètres indiqué dans la propriété FormulaParamCount est différent du nombre de paramètres contenus dans FormulaParamValues.",
      );
    }
    return texts.map((text) => new AmcFormulaParam(text));
  }
}
