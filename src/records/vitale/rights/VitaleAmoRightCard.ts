/*
 * Marks a period of mandatory rights as read from the card and loads its bounds from a Group105,
 * the reverse of the inherited toGroup105.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { fsvDateToDate } from "../../groups/formats/fsvFields.js";
import type { Group105 } from "../../groups/vitale/Group105.js";
import { VitaleAmoRight } from "./VitaleAmoRight.js";

export class VitaleAmoRightCard extends VitaleAmoRight {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  loadFromFsvGroup(group: Group105): void {
    this.RightsBegin = fsvDateToDate(group.P01, true);
    this.RightsEnd = fsvDateToDate(group.P02, true);
  }
}
