import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { AmcFormulaSelectorAbs } from "./AmcFormulaSelectorAbs.js";

/** For a caller that brings the list. */
export class AmcFormulaSelector extends AmcFormulaSelectorAbs {
  protected _getAmcFormulas(): never {
    throw new NotImplementedException();
  }
}
