import { eAmoCodeComponentLength } from "../../../codes/amo/eAmoCodeComponentLength.js";
import { AbsCdcSvWithCaisseCode } from "./AbsCdcSvWithCaisseCode.js";

export abstract class AbsCdcSvWithCentreCode extends AbsCdcSvWithCaisseCode {
  CentreCode: string | null = null;

  getFormattedCentreCodeText(): string {
    return this.padCode(this.CentreCode, eAmoCodeComponentLength.CentreCodeLength);
  }
}
