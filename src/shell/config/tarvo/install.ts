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
    appProcedureInvoicingRules: "https://support.tarvo.example/regles-de-facturation",
    appProcedureChromePdfViewer: "https://support.tarvo.example/afficher-les-pdf",
  });
}
