/*
 * A family service that names the rights service as its source and adds nothing else.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleFamilyAmoService } from "./VitaleFamilyAmoService.js";

export class VitaleFamilyAmoServiceADRi extends VitaleFamilyAmoService {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }
}
