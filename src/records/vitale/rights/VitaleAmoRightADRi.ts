/*
 * Marks a period of mandatory rights as coming from ADRiQuery, with bounds and export inherited.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleAmoRight } from "./VitaleAmoRight.js";

export class VitaleAmoRightADRi extends VitaleAmoRight {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }
}
