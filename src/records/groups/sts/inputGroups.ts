import { FSVGroup } from "../core/FSVGroup.js";
import { With3790 } from "./With3790.js";

/** What the STS take beside an invoice's own groups. The engine writes two of these, and hands the others back. */

export class Group3700 extends With3790 {
  /** Whether the patient has the CMU. */
  P01: string | null = null;
  /** Whether there is a referring doctor. */
  P02: string | null = null;
}

export class Group3730 extends FSVGroup {
  /** The monthly ceiling of the social security (PMSS). */
  P01: string | null = null;
}

export class Group3731 extends FSVGroup {}

/** The parameters by which responsible contracts are priced. */
export class Group3740 extends FSVGroup {}

export class Group3770 extends With3790 {}
