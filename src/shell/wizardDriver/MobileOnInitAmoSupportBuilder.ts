import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import { AmoSupportBuilder } from "../../wizard/steps/amo/AmoSupportBuilder.js";

/** Finds the AMO support with which a prescription starts: the patient's, or else an empty one. */
export class MobileOnInitAmoSupportBuilder extends AmoSupportBuilder {
  isSomethingEdited(): boolean {
    return !this.prescription.AmoSupport && !this.prescription.Patient?.AmoSupport;
  }

  buildAmoSupportIfSomethingEdited(callback: (success: boolean, support: AmoSupport) => void): void {
    callback(true, new AmoSupport());
  }

  isVitaleADRiDatasIgnored(): boolean {
    return this.prescription.AmoSupport?.AmoRightsDocumentType !== AmoRightsDocumentType.VitaleADRi;
  }

  clearDatas(): void {}
}
