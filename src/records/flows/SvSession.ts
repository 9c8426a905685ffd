import { MedicalObject } from "../core/MedicalObject.js";

/** One run of the teletransmission. */
export class SvSession extends MedicalObject {
  SvSessionBegin?: Date;
  SvSessionEnd?: Date | null;
  SvSessionResult?: string | null;
}
