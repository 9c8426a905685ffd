import { MedicalObject } from "../../core/MedicalObject.js";

/** A row of the SESAM-Vitale tables 11.1 to 11.4, which tell how the insurers take invoices for accidents. */
export abstract class AbsCdcSv extends MedicalObject {
  /** False for a row that the practice added or changed: an invoice that rests on it is forced. */
  IsCdcSv = false;
  /** The published row from which a changed one was made. */
  CdcSvId?: string | null;

  /** Whether both rows stand for the same entry of the table. */
  abstract compareToCdcSv(other: this | null | undefined): boolean;

  protected hasSame(other: this | null | undefined, ...fields: (keyof this)[]): boolean {
    return other != null && fields.every((field) => (this[field] ?? null) === (other[field] ?? null));
  }

  protected padCode(code: string | null | undefined, length: number): string {
    return code ? code.padStart(length, "0") : "";
  }
}
