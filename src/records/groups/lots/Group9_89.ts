import { FSVGroup } from "../core/FSVGroup.js";

/** The B2 data of all the FSE, or DRE, of a lot, end to end. */
export class Group9_89 extends FSVGroup {
  /** One text, in place of the bytes. */
  G9999: string | null = null;

  loadFromDB(b2: string): void {
    this.G9999 = b2;
  }
}
