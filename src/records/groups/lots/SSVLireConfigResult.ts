/*
 * Describes how the answer on a workstation's configuration is built into typed groups. The
 * mapping of `Data` leads to the content, whose own mapping makes G60 a single group and the three
 * others arrays.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group60, Group61, Group64, Group67 } from "./receivedGroups.js";

export class SSVLireConfigResultContent {
  /**
   * The arrays start as null too, not empty, so test them before iterating.
   */
  G60: Group60 | null = null;
  G61: Group61[] | null = null;
  G64: Group64[] | null = null;
  G67: Group67[] | null = null;

  ctorMappings(): CtorMappings {
    return {
      G60: new CtorMappingInfoObject(Group60),
      G61: new CtorMappingInfoArray(Group61),
      G64: new CtorMappingInfoArray(Group64),
      G67: new CtorMappingInfoArray(Group67),
    };
  }
}

/** The workstation's components and readers. */
export class SSVLireConfigResult extends HttpResult<SSVLireConfigResultContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(SSVLireConfigResultContent) };
  }
}
