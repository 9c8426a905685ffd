import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { HttpResult } from "../results/HttpResult.js";

/** One module of the STS. */
export class Group3780 extends FSVGroup {
  // Its identifier and version.
  P01: string | null = null;
  P02: string | null = null;
  // The version of its tables, its variant, and the tables' comment.
  P03: string | null = null;
  P04: string | null = null;
  P05: string | null = null;
}

export class STSLireVersionResultContent {
  G3780: Group3780[] | null = null;

  ctorMappings(): CtorMappings {
    return { G3780: new CtorMappingInfoArray(Group3780) };
  }
}

export class STSLireVersionResult extends HttpResult<STSLireVersionResultContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(STSLireVersionResultContent) };
  }
}
