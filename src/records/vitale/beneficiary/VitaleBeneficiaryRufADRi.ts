/*
 * Marks a reserved area as coming from the rights service; its content and comparison are
 * inherited.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleBeneficiaryRuf } from "./VitaleBeneficiaryRuf.js";

export class VitaleBeneficiaryRufADRi extends VitaleBeneficiaryRuf {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }
}
