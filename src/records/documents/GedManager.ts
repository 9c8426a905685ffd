import { eSpecialityCodeHelper } from "../../codes/people/professionals/eSpecialityCodeHelper.js";
import { eDocumentNature } from "../../codes/transmission/eDocumentNature.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { closeThen, closeTopPage, untilClosed } from "../../foundation/messages/clickHandlers.js";
import { engine, globals } from "../../shared.js";
import { type ScanPageModel, scanPages } from "./scanPages.js";

type PrescriptionScan = [
  patientId: string | null,
  prescriptionId: string | null,
  onScanned: (files: unknown) => void,
  prescriptionDate?: Date | null,
];

/** Opens the scanning pages. A page that the user leaves scans nothing, and calls nobody back. */
export abstract class GedManager {
  /** The manager of the configured speciality. */
  static build(): GedManager {
    if (eSpecialityCodeHelper.isNurse()) return new NurseGedManager();
    if (eSpecialityCodeHelper.isKine()) return new KineGedManager();
    throw new InvalidEnumException("kelm.enums.eLogicielType", globals.KelmConfig.logicielType);
  }

  abstract scanForPrescription(...scan: PrescriptionScan): void;

  scan<Scanned>(model: ScanPageModel<Scanned>, onScanned: (scanned: Scanned) => void): void {
    const url = `Ged/Scan?controllerName=${model.getSelectDocumentSourceControllerName()}`;
    const page = pageContext(url, model, 400, "Fermer");
    // The page may report again while it closes, or once the user has left it: the one beneath would close too.
    const leave = (goOn: () => void) => untilClosed(closeThen(goOn), page.showing);
    const finish = leave(() => onScanned(model.modelReturned));
    model.setOnScannedHandler(() => finish(closeTopPage));
    page.onCanceled = leave(() => {});
    globals.ThePopupManager.openPopup(page);
  }

  scanForPrescriptionCore(
    patientId: string | null,
    prescriptionId: string | null,
    nature: eDocumentNature,
    onScanned: (files: unknown) => void,
    prescriptionDate?: Date | null,
  ): void {
    const { PrescriptionScanPageModel } = scanPages();
    this.scan(new PrescriptionScanPageModel(prescriptionId, nature, patientId, prescriptionDate), onScanned);
  }
}

/** A nurse's prescription may be that of a care plan (DSI), so the kind is asked first. */
export class NurseGedManager extends GedManager {
  scanForPrescription(...[patientId, prescriptionId, onScanned, date]: PrescriptionScan): void {
    const model = new (scanPages().SelectDocTypeModel)();
    model.setOnDocTypeSelectedHandler(() =>
      this.scanForPrescriptionCore(patientId, prescriptionId, model.docNature, onScanned, date),
    );
    globals.ThePopupManager.openPopup(pageContext("Ged/SelectDocType", model, 0, "Annuler"));
  }
}

export class KineGedManager extends GedManager {
  scanForPrescription(...[patientId, prescriptionId, onScanned, date]: PrescriptionScan): void {
    this.scanForPrescriptionCore(patientId, prescriptionId, eDocumentNature.ORDN, onScanned, date);
  }
}

function pageContext(url: string, model: object, width: number, buttonText: string) {
  const context = new engine.OpenPageContext(buttonText);
  context.url = url;
  context.model = model;
  context.size(width, 0);
  return context;
}
