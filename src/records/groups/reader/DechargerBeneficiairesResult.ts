/*
 * Types the answer to an unloading of beneficiaries: Data becomes the content, and each element of
 * its G101 list becomes a Group101.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group101 } from "../vitale/Group101.js";

export class DechargerBeneficiairesContent extends FSVGroup {
  G101: Group101[] | null = null;

  /**
   * Adds to the inherited mappings instead of replacing them; without the G101 entry the elements
   * would stay plain objects.
   */
  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G101: new CtorMappingInfoArray(Group101) };
  }
}

/** The Vitale cards that a portable reader has read on a round. */
export class DechargerBeneficiairesResult extends HttpResult<DechargerBeneficiairesContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(DechargerBeneficiairesContent) };
  }
}
