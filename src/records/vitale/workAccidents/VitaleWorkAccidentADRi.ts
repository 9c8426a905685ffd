/*
 * Names the rights service as the source, which toVitaleAts shows in its labels.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleWorkAccident } from "./VitaleWorkAccident.js";

export class VitaleWorkAccidentADRi extends VitaleWorkAccident {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }
}
