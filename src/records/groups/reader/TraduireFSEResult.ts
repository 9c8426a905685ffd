import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { HttpResult } from "../results/HttpResult.js";
import { TraduireFSEContent } from "./TraduireFSEContent.js";

/** The translation of an FSE that was made on a portable reader. */
export class TraduireFSEResult extends HttpResult<TraduireFSEContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(TraduireFSEContent) };
  }
}
