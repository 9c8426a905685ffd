import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { AmoSupport } from "./AmoSupport.js";

export class AmoSupportFromVitaleCard extends AmoSupport {
  override AmoRightsDocumentType: AmoRightsDocumentType | null = AmoRightsDocumentType.VitaleCard;

  override getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }
}
