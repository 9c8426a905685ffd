import { eLogicielType } from "../../../codes/products/eLogicielType.js";
import { globals } from "../../../shared.js";
import { KelmConfigCls } from "../KelmConfigCls.js";

export function install(): void {
  globals.KelmConfig = new KelmConfigCls({
    logicielType: eLogicielType.Tarvo,
    softwareName: "Tarvo Olva",
    shortSoftwareName: "Tarvo",
    softwareNameWithDescription: "Tarvo Olva, l'appli des infirmiers",
    mobileAppName: "Tarvo Mobile",
    appSoinsName: "Nodrel",
    appSoinsUrl: "https://nodrel.example/",
    appProcedureAbsence: "https://support.tarvo.example/declarer-une-absence",
    appProcedureChromePdfViewer: "https://support.tarvo.example/afficher-les-pdf",
  });
}
