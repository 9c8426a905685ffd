/*
 * Types the answer to an identification: Data becomes the content, its G65 list becomes Group65
 * objects, and these map their own lists of situations in turn.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group65 } from "./Group65.js";

export class IdentifierTlaContent extends FSVGroup {
  /** The first is the connected reader. */
  G65: Group65[] | null = null;

  /**
   * The content of an invoice unloading extends this class and calls this through super, so a
   * change here reaches it too.
   */
  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G65: new CtorMappingInfoArray(Group65) };
  }
}

/** What a portable reader is and holds. */
export class IdentifierTlaResult extends HttpResult<IdentifierTlaContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(IdentifierTlaContent) };
  }
}
