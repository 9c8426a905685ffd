/*
 * Types the answer to a loading: Data becomes the content, whose lists hold the images of FSE
 * (G156) and of DREs (G166). As instances of their classes, the images can write themselves into
 * the matching records with updateFseDre.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group156, Group166 } from "./GroupFseDreTlaImage.js";

export class ChargerFacturesPdTContent extends FSVGroup {
  G156: Group156[] | null = null;
  G166: Group166[] | null = null;

  override ctorMappings(received: unknown): CtorMappings {
    // The inherited mappings are spread in first, so they stay in force beside the two lists.
    return {
      ...super.ctorMappings(received),
      G156: new CtorMappingInfoArray(Group156),
      G166: new CtorMappingInfoArray(Group166),
    };
  }
}

/** The invoices of the workstation (PdT) that were loaded into a portable reader. */
export class ChargerFacturesPdTResult extends HttpResult<ChargerFacturesPdTContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(ChargerFacturesPdTContent) };
  }
}
