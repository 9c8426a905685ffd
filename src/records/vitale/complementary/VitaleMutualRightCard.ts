/*
 * Reads one rights period of a mutual from group 108 of the card.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import type { Group108 } from "../../groups/vitale/Group108.js";
import { readRightsBound } from "./readRightsBound.js";
import { VitaleMutualRight } from "./VitaleMutualRight.js";

export class VitaleMutualRightCard extends VitaleMutualRight {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  loadFromFsvGroup(group: Group108): void {
    // A bound of zeros becomes the empty date, so the period stays open on that side.
    this.RightsBegin = readRightsBound(group.P01);
    this.RightsEnd = readRightsBound(group.P02);
  }
}
