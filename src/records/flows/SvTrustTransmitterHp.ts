import { MedicalObject } from "../core/MedicalObject.js";

/** Links a trusted transmitter to a professional that it serves. */
export class SvTrustTransmitterHp extends MedicalObject {
  SvTrustTransmitterId?: string | null;
  HpId?: string | null;
}
