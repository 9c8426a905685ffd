/*
 * Reads the reserved area from the card's group 111; a missing P01 becomes an empty text, as on a
 * new record.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import type { Group111 } from "../../groups/vitale/Group111.js";
import { VitaleBeneficiaryRuf } from "./VitaleBeneficiaryRuf.js";

export class VitaleBeneficiaryRufCard extends VitaleBeneficiaryRuf {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  loadFromFsvGroup(group: Group111): void {
    this.BeneficiaryRufData = group.P01 ?? "";
  }
}
