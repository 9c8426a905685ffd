import { AbsCdcSvWithCentreCode } from "./AbsCdcSvWithCentreCode.js";

/** Table 11.2: who takes an FSE for a work accident. A row without a caisse or a centre holds for all of them. */
export class AmoAllowingAtFseSending extends AbsCdcSvWithCentreCode {
  AtFseSendingAllowed = false;

  compareToCdcSv(other: this | null | undefined): boolean {
    return this.hasSame(other, "RegimeCode", "CaisseCode", "CentreCode");
  }
}
