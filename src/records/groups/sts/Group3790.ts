import { toInteger } from "../../../foundation/texts/conversions.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { readField } from "./numberedFields.js";

/** Whether each field of the group that carries this one may be shown and changed: a top of two letters each. */
export class Group3790 extends FSVGroup {
  /** The number of tops, which follow. */
  P01: string | null = null;

  getTops(): string[] {
    return Array.from({ length: toInteger(this.P01) }, (_, i) => readField(this, 2 + i));
  }

  /** The top that a run of fields shares; null where they differ. */
  getCompiledTops(position: number, count: number): string | null {
    const [top = null, ...others] = this.getTops().slice(position, position + count);
    return others.every((other) => other === top) ? top : null;
  }
}
