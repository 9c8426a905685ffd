/*
 * Rebuilds the entries of the Plannings list as Planning objects through a constructor mapping,
 * which is added to whatever mappings the base class supplies for the same answer.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../foundation/model/ModelObject.js";
import { CtorMappingInfoArray } from "../core/CtorMappingInfo.js";
import { Planning } from "./Planning.js";

/** The server's answer that carries planning slots. */
export class PlanningInfo extends ModelObject {
  Plannings?: Planning[];

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), Plannings: new CtorMappingInfoArray(Planning) };
  }
}
