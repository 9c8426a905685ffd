/*
 * Holds a transmitter's name and e-mail address, and offers the name as the value to filter by.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** An organisation that transmits flows on behalf of professionals. */
export class SvTrustTransmitterBase extends MedicalObject {
  Name?: string | null;
  Email?: string | null;

  override ctorMappings(received: object): CtorMappings {
    // Spread after the parent's mappings, so this one wins for the same key.
    return { ...super.ctorMappings(received), Name: new CtorMappingInfoObject(String) };
  }

  override getFilterValue(): string | null | undefined {
    return this.Name;
  }
}
