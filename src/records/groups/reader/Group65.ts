import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { Group66 } from "./Group66.js";

/** A portable reader (TLA) as it identifies itself. */
export class Group65 extends FSVGroup {
  /** The version of the specifications that it follows. */
  P01: string | null = null;
  /** The version of its software. */
  P02: string | null = null;
  /** Its serial number. */
  P03: string | null = null;
  /** Its functional type. */
  P04: string | null = null;
  /** What the numbers of its FSE begin with. A faulty reader puts any characters there. */
  P05: string | null = null;
  /** The count of its billing situations. */
  P06: string | null = null;
  G66: Group66[] | null = null;

  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G66: new CtorMappingInfoArray(Group66) };
  }

  getFormattedFseHeader(): string {
    return (this.P05 ?? "").padStart(3, "0");
  }

  getFseHeader(): number {
    return toInteger(this.P05);
  }
}
