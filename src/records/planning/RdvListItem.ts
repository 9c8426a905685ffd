/*
 * Maps a listed appointment's description to String and shortens it for display.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** An appointment as a list shows it. */
export class RdvListItem extends MedicalObject {
  Description?: string | null;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), Description: new CtorMappingInfoObject(String) };
  }

  /**
   * A string pattern replaces the first match only, so whatever follows a second line break keeps
   * that break. A missing description gives an empty string.
   */
  getDescription(): string {
    return this.Description?.replace("<br/>", " + ") ?? "";
  }
}
