/*
 * Gives the rights periods of a mutual from the rights service their data source.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleMutualRight } from "./VitaleMutualRight.js";

export class VitaleMutualRightADRi extends VitaleMutualRight {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }
}
