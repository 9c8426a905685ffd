import { FSVGroup } from "../core/FSVGroup.js";

/** Who settles the complementary part of a DRE, or of an FSE under a convention. */
export class Group1330 extends FSVGroup {
  /** The settlement operator. */
  P01: string | null = null;
  /** The conventional context. */
  P02: string | null = null;
  /** A certified extra zone; always empty. */
  P03: string | null = null;
}
