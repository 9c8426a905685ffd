import { AbsCdcSvWithRegime } from "./AbsCdcSvWithRegime.js";

/** Table 11.1: the regimes that cover work accidents. */
export class AmoRegimeCoveringAtRisk extends AbsCdcSvWithRegime {
  AtRiskCovered = false;

  compareToCdcSv(other: this | null | undefined): boolean {
    return this.hasSame(other, "RegimeCode", "AtRiskCovered");
  }
}
