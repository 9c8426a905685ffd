import { MedicalObject } from "../../core/MedicalObject.js";

/** A line of one of the tables that complementary insurers publish: conventions, groupings and correspondences. */
export abstract class AbsNormedFile extends MedicalObject {
  /** False for a row that was keyed in. */
  CsvImported = false;

  /** Whether the complementary part travels in the FSE. Only a row with a convention type can say so. */
  isRO(): boolean {
    return false;
  }

  /** Regime, caisse and centre. Files may write the wildcard as "_". */
  formatAmoCode(amoCode: string | null): string {
    const code = (amoCode ?? "").replaceAll("_", "?");
    return `${code.slice(0, 2)} ${code.slice(2, 5)} ${code.slice(5, 9)}`;
  }

  getFlowTypeText(): string {
    return this.isRO() ? "FSE" : "DRE";
  }

  getCsvImportedText(): string {
    return this.CsvImported ? "CSV" : "Manuelle";
  }
}
