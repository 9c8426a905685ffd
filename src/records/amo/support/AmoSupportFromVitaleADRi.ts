import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { AmoSupport } from "./AmoSupport.js";

export class AmoSupportFromVitaleADRi extends AmoSupport {
  constructor(queryDate: Date | null = null, responseDate: Date | null = null) {
    super();
    this.ADRiQueryDate = queryDate;
    this.ADRiQueryResponseDate = responseDate;
    this.AmoRightsDocumentType = AmoRightsDocumentType.VitaleADRi;
  }

  override getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.ADRiQuery;
  }
}
