import { AlwaysIncompatibilityWithAllOtherNgapRule } from "./AlwaysIncompatibilityWithAllOtherNgapRule.js";

/** Even alone, its acts may not be invoiced while the patient has a series of care in progress. */
export class AlwaysIncompatibilityWithCareSeriesRule extends AlwaysIncompatibilityWithAllOtherNgapRule {
  override isIncompatibleWithCareSeries(): boolean {
    return true;
  }
}
