import { FSVGroup } from "../core/FSVGroup.js";

/** The module that priced the complementary part, and its version. Only the STS write it. */
export class Group1450 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;
}
