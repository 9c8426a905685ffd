import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group101 } from "./Group101.js";

export class LireDroitsVitaleContent extends FSVGroup {
  G101: Group101 | null = null;

  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G101: new CtorMappingInfoObject(Group101) };
  }
}

/** The read of a Vitale card. */
export class LireDroitsVitaleResult extends HttpResult<LireDroitsVitaleContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(LireDroitsVitaleContent) };
  }

  /** The reply doesn't repeat what was asked, but the records that are made from it must know. */
  applyInputDatas(virtualCard: boolean, rightDate: Date | null): void {
    const insured = this.Data?.G101;
    if (!insured) return;
    insured.rightDate = rightDate;
    for (const beneficiary of insured.G104 ?? []) beneficiary.virtualCard = virtualCard;
  }
}
