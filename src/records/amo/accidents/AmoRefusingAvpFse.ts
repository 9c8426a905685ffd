import { AbsCdcSvWithCaisseCode } from "./AbsCdcSvWithCaisseCode.js";

/** Table 11.4: the caisses that refuse an FSE for an accident of private life. */
export class AmoRefusingAvpFse extends AbsCdcSvWithCaisseCode {
  AvpFseRefused = false;

  compareToCdcSv(other: this | null | undefined): boolean {
    return this.hasSame(other, "RegimeCode", "CaisseCode");
  }
}
