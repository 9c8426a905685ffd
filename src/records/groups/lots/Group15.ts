/*
 * Copies three settings of the health centre from the holder without formatting them; one that is
 * undefined is written as null.
 */
import type { Hp } from "../../people/professionals/Hp.js";
import { FSVGroup } from "../core/FSVGroup.js";

/** The health centre that sends a lot. */
export class Group15 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;

  loadFromDB(holder: Hp): void {
    this.P01 = holder.CsCategory ?? null;
    this.P02 = holder.CsLegalStatus ?? null;
    this.P03 = holder.CsMethodFixingPrices ?? null;
  }
}
