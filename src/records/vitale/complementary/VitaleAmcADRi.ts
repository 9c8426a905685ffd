/*
 * Gives complementary organisations that come from the rights service their data source.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleAmc } from "./VitaleAmc.js";

export class VitaleAmcADRi extends VitaleAmc {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }
}
