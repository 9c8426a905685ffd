import { AbsCdcSvWithRegime } from "./AbsCdcSvWithRegime.js";

/** Table 11.3: the regimes in which a work accident that names no organisation may go to the one on the card. */
export class AmoRegimeAcceptingAtFse extends AbsCdcSvWithRegime {
  AtFseAccepted = false;

  compareToCdcSv(other: this | null | undefined): boolean {
    return this.hasSame(other, "RegimeCode");
  }

  override getFilterValue(): string | null {
    return this.RegimeCode;
  }
}
