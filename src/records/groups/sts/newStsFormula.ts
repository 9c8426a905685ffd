import { engine } from "../../../shared.js";
import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";

/** A formula that the STS price, not the engine. */
export const newStsFormula = (values: Partial<AmcFormula> = {}): AmcFormula =>
  Object.assign(new engine.AmcFormula(), { amcFormulaSts: true }, values);
