/*
 * Types the answer to an unloading of the FSE made on a reader: Data becomes the content, and each
 * element of G72 a Group72, which can then make its own translation request with toGroup73.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group72 } from "./Group72.js";

export class DechargerFSETLAContent extends FSVGroup {
  G72: Group72[] | null = null;

  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G72: new CtorMappingInfoArray(Group72) };
  }
}

/** The FSE that were made on a portable reader. */
export class DechargerFSETLAResult extends HttpResult<DechargerFSETLAContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(DechargerFSETLAContent) };
  }
}
