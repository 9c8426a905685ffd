import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { Group3790 } from "./Group3790.js";

/** A group to which the STS may add the display tops of its fields. */
export class With3790 extends FSVGroup {
  G3790?: Group3790 | null;

  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G3790: new CtorMappingInfoObject(Group3790) };
  }
}
