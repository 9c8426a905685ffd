import { oldNgapActWordFlag } from "./unconfirmedValues.js";

/** The diagnostic assessments. A superseded one is another act than its successor. */
const assessments = {
  BDK20: "BDK20",
  BDK50: "BDK50",
  BDK20_Old: `BDK20 ${oldNgapActWordFlag}`,
  BDK50_Old: `BDK50 ${oldNgapActWordFlag}`,
} as const;

/** The physiotherapists' acts, by the names under which the rules know them. */
export const NgapNamesKineHelper = {
  ...assessments,
  BdksNgapNames: Object.values<string>(assessments) as readonly string[],
  HN: "HN",
  // The packages for a return from hospital.
  FAD: "FAD",
  FRD: "FRD",
} as const;
