import { AmcFormulaObject } from "./AmcFormulaObject.js";

/** A line of a formula list, which only counts its parameters. */
export class AmcFormulaItem extends AmcFormulaObject {
  ParamCount: number | null = 0;

  protected override _getParamCount(): number {
    return this.ParamCount ?? 0;
  }
}
