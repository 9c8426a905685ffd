import type { AllowancePriceLocation } from "../../../codes/acts/AllowancePriceLocation.js";

/** What the Covid supplements of all sessions share. */
export class ApplyCovidSupplementContext {
  constructor(readonly allowancePriceLocation: AllowancePriceLocation) {}
}
