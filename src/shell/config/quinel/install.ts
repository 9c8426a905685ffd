import { eLogicielType } from "../../../codes/products/eLogicielType.js";
import { globals } from "../../../shared.js";
import { KelmConfigCls } from "../KelmConfigCls.js";

export function install(): void {
  globals.KelmConfig = new KelmConfigCls({
    logicielType: eLogicielType.Quinel,
    softwareName: "Quinel Olva",
    shortSoftwareName: "Quinel",
    softwareNameWithDescription: "Quinel Olva, l'appli des infirmiers",
    mobileAppName: "Quinel Olva Mobile",
    appSoinsName: "Kessin",
    appSoinsUrl: "https://kessin.example/",
    appProcedureAbsence: "https://support.quinel.example/declarer-une-absence",
    appProcedureInvoicingRules: "https://support.quinel.example/regles-de-facturation",
    appProcedureChromePdfViewer: "https://support.quinel.example/afficher-les-pdf",
  });
}
