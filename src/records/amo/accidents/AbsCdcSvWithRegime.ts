import { eAmoCodeComponentLength } from "../../../codes/amo/eAmoCodeComponentLength.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { AbsCdcSv } from "./AbsCdcSv.js";

export abstract class AbsCdcSvWithRegime extends AbsCdcSv {
  /** The row without a regime holds for the regimes that have none of their own. */
  RegimeCode: string | null = RegimeCode.None;

  getFormattedRegimeCodeText(): string {
    return this.padCode(this.RegimeCode, eAmoCodeComponentLength.RegimeCodeLength);
  }
}
