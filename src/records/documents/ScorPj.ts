import { MedicalObject } from "../core/MedicalObject.js";

/** One attachment of a lot of scanned documents. */
export class ScorPj extends MedicalObject {
  LotScorId?: string | null;
  DossierId?: string;
  IdentifiantScor?: string;
  DiagnosisState?: string | null;

  override getFilterValue(): string | null | undefined {
    return this.LotScorId;
  }
}
