import { MedicalObject } from "../core/MedicalObject.js";

/** A file of lots, which the server sends in one message. What it holds stays plain data. */
export class LotFile extends MedicalObject {
  SvMessageOutId?: string | null;
  FileName?: string;
  CreationDate?: Date;
  FileHeader?: string;
  FileFooter?: string;
  History?: string | null;
  Lots?: object[] | null;
  SvMessageOut?: object | null;
}
