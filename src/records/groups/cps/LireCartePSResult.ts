import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import type { HpSmartcard } from "../../people/professionals/HpSmartcard.js";
import type { HpSmartcardContext } from "../../people/professionals/HpSmartcardContext.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { HttpResult } from "../results/HttpResult.js";
import { Group1 } from "./Group1.js";

export class LireCartePSResultContent extends FSVGroup {
  G1: Group1 | null = null;

  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G1: new CtorMappingInfoObject(Group1) };
  }

  toHpSmartcard(): HpSmartcard | null {
    return this.G1?.toHpSmartcard() ?? null;
  }

  /** All situations belong to one new card record. */
  toHpSmartcardContexts(): HpSmartcardContext[] | null {
    if (!this.G1?.G2) return null;
    const card = this.G1.toHpSmartcard();
    return this.G1.G2.map((situation) => situation.toHpSmartcardContext(card));
  }
}

/** The read of a professional's card. */
export class LireCartePSResult extends HttpResult<LireCartePSResultContent> {
  ctorMappings(): CtorMappings {
    return { Data: new CtorMappingInfoObject(LireCartePSResultContent) };
  }
}
