import { eAmoCodeComponentLength } from "../../../codes/amo/eAmoCodeComponentLength.js";
import { AbsCdcSvWithRegime } from "./AbsCdcSvWithRegime.js";

export abstract class AbsCdcSvWithCaisseCode extends AbsCdcSvWithRegime {
  CaisseCode?: string | null;

  getFormattedCaisseCodeText(): string {
    return this.padCode(this.CaisseCode, eAmoCodeComponentLength.CaisseCodeLength);
  }

  override getFilterValue(): string | null | undefined {
    return this.CaisseCode;
  }
}
