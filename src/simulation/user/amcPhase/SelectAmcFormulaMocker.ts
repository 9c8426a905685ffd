/*
 * Answers the AMC formula screen by looking up the scenario's code among the formulas offered,
 * which are themselves the model.
 */
import type { AmcFormula } from "../../../records/amc/formulas/AmcFormula.js";
import { AmcPhaseUiStep } from "../../../shell/operations/screens/AmcPhaseUiStep.js";
import { AmcPhaseUiStepMockerBaseG } from "./AmcPhaseUiStepMockerBaseG.js";

interface Options {
  toSelectAmcFormulaCode: string;
}

/** Cancels the screen where the formula isn't offered. */
export class SelectAmcFormulaMocker extends AmcPhaseUiStepMockerBaseG<readonly AmcFormula[], Options> {
  getStep(): AmcPhaseUiStep {
    return AmcPhaseUiStep.SelectAmcFormula;
  }

  getResult(formulas: readonly AmcFormula[]): Promise<object> {
    // The first match wins: 052 among 010, 052, 052 gives index 1. Without a match the index is -1
    // and `success` is false.
    const formulaIndex = formulas.findIndex(({ Code }) => Code === this.options.toSelectAmcFormulaCode);
    return Promise.resolve({ success: formulaIndex >= 0, formulaIndex });
  }
}
