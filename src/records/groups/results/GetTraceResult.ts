import type { FsvTraceLevel } from "../../../codes/runtime/FsvTraceLevel.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfo } from "../../core/CtorMappingInfo.js";
import { HttpResult } from "./HttpResult.js";

export class GetTraceContent {
  /** Of the SESAM-Vitale API. */
  ApiTL: FsvTraceLevel | null = null;
  /** Of the calls. */
  CallTL: FsvTraceLevel | null = null;
}

/** What the services write into their traces. */
export class GetTraceResult extends HttpResult<GetTraceContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfo(GetTraceContent, false) };
  }
}
