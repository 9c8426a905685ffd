/*
 * Turns the Data of an STS reply into an STSAssistanceContent, so that callers get its methods and
 * not just plain fields.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { HttpResult } from "../results/HttpResult.js";
import { STSAssistanceContent } from "./STSAssistanceContent.js";

/** The answer to an assistance or a pricing. */
export class STSResult extends HttpResult<STSAssistanceContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(STSAssistanceContent) };
  }
}
