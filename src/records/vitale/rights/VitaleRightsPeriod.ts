import * as Dates from "../../../foundation/dates/Dates.js";
import { RightsPeriod } from "../../amc/rights/RightsPeriod.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";

/** Base of the dated rights of a beneficiary. Both days belong to the period, and a missing one is open. */
export abstract class VitaleRightsPeriod extends VitaleItemBase {
  abstract RightsBegin: Date | null;
  abstract RightsEnd: Date | null;

  isSameVitaleDatas(other: VitaleRightsPeriod): boolean {
    return this.isDateEquals(this.RightsBegin, other.RightsBegin) && this.isDateEquals(this.RightsEnd, other.RightsEnd);
  }

  toRightsPeriod(): RightsPeriod {
    return new RightsPeriod(this.RightsBegin, this.RightsEnd);
  }

  getRightsBeginDate(): string {
    return Dates.getDefaultDateText(this.RightsBegin);
  }

  getRightsEndDate(): string {
    return Dates.getDefaultDateText(this.RightsEnd);
  }
}
