/*
 * Marks a coverage as read from the card and loads it from a Group106, the reverse of toGroup106.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { fsvDateToDate } from "../../groups/formats/fsvFields.js";
import type { Group106 } from "../../groups/vitale/Group106.js";
import { VitaleCoverage } from "./VitaleCoverage.js";

export class VitaleCoverageCard extends VitaleCoverage {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  loadFromFsvGroup(group: Group106): void {
    this.CoverageBegin = fsvDateToDate(group.P01, true);
    this.CoverageEnd = fsvDateToDate(group.P02, true);
    // Both codes become numbers because getCoverageCode calculates with them: 1 and 100 give
    // 10100.
    this.AldCode = toInteger(group.P03);
    this.ContextCode = toInteger(group.P04);
  }
}
