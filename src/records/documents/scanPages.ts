import type { eDocumentNature } from "../../codes/transmission/eDocumentNature.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import { globals } from "../../shared.js";

/** The model of the scanning page, whatever it scans. */
export interface ScanPageModel<Scanned = unknown> {
  modelReturned: Scanned;
  getSelectDocumentSourceControllerName(): string;
  setOnScannedHandler(onScanned: () => void): void;
}

/** The model of the page that asks for the kind of a prescription. */
export interface SelectDocTypeModel {
  docNature: eDocumentNature;
  setOnDocTypeSelectedHandler(onSelected: () => void): void;
}

/** The models come with the web pages that scan. */
export interface ScanPages {
  PrescriptionScanPageModel: new (
    prescriptionId: string | null,
    nature: eDocumentNature,
    patientId: string | null,
    prescriptionDate?: Date | null,
  ) => ScanPageModel;
  SelectDocTypeModel: new () => SelectDocTypeModel;
}

export function scanPages(): ScanPages {
  const pages = globals.kelm?.ged;
  if (!pages) throw new NotImplementedException("Cette application ne permet pas de numériser des documents.");
  return pages;
}
