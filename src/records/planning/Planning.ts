import { ePlanningStatus } from "../../codes/planning/ePlanningStatus.js";
import { ePlanningType } from "../../codes/planning/ePlanningType.js";
import { SyncObject } from "../core/SyncObject.js";

/** A slot of the practice's planning: who works one part of one day. */
export class Planning extends SyncObject {
  /** At midnight. */
  Date: Date | null = null;
  Type: ePlanningType = ePlanningType.Morning;
  Status: ePlanningStatus = ePlanningStatus.None;
  /** The slot concerns every tour. */
  AllZone = false;
  HpExecuteId?: string | null;
  // The screen sets these.
  hpInitials?: string;
  isInactiveHp?: boolean;
  hpColor?: string;
  holderHpColor?: string;

  override getFilterValue(): string | null {
    return this.Id;
  }

  protected override _getSyncUrl(): string {
    return "Planning/SavePlannings";
  }

  /** The server answers null for a pair that was never set; as a difference, the saves would never end. */
  protected override _compareTo(echo: Partial<this> | null): number {
    if (!echo) return this.Status === ePlanningStatus.Delete ? 0 : 1;
    return (echo.HpExecuteId ?? null) === (this.HpExecuteId ?? null) && echo.Status === this.Status ? 0 : 1;
  }
}
