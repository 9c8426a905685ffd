import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../foundation/model/ModelObject.js";
import { CtorMappingInfoArray } from "../core/CtorMappingInfo.js";

/** The days on which the server found the planning inconsistent. */
export class InconsistentPlanningItem extends ModelObject {
  Dates: Date[] | null = null;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), Dates: new CtorMappingInfoArray(Date) };
  }
}
