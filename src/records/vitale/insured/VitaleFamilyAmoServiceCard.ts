/*
 * Fills a family service from group 102 of a card, and names the card as its source.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { fsvDateToDate } from "../../groups/formats/fsvFields.js";
import type { Group102 } from "../../groups/vitale/Group102.js";
import { VitaleFamilyAmoService } from "./VitaleFamilyAmoService.js";

export class VitaleFamilyAmoServiceCard extends VitaleFamilyAmoService {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  loadFromFsvGroup(group: Group102): void {
    // Reverses `toGroup102`: "05" in P01 becomes 5. All three fields are overwritten, so nothing
    // of an earlier group remains.
    this.ServiceCode = toInteger(group.P01);
    this.ServiceBegin = fsvDateToDate(group.P02, true);
    this.ServiceEnd = fsvDateToDate(group.P03, true);
  }
}
