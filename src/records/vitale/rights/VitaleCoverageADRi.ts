/*
 * Marks a coverage period as coming from ADRiQuery, with its fields and calculations inherited.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleCoverage } from "./VitaleCoverage.js";

export class VitaleCoverageADRi extends VitaleCoverage {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }
}
