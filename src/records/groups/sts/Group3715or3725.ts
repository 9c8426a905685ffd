import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";
import { newStsFormula } from "./newStsFormula.js";
import { With3790 } from "./With3790.js";

/** The formula that the STS applied, written out with its values. */
export abstract class Group3715or3725 extends With3790 {
  P01: string | null = null;

  protected abstract getLabel(): string | null;

  toAmcFormula(): AmcFormula {
    return newStsFormula({ valuedExpression: this.getLabel() });
  }
}

/** For the line whose number is in the first field. */
export class Group3715 extends Group3715or3725 {
  P02: string | null = null;

  protected getLabel(): string | null {
    return this.P02;
  }
}

/** For the whole invoice. */
export class Group3725 extends Group3715or3725 {
  protected getLabel(): string | null {
    return this.P01;
  }
}
