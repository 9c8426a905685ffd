import * as Dates from "../../../foundation/dates/Dates.js";
import { AllowanceObject } from "./AllowanceObject.js";

/** A reduction that a nurse may apply to a kilometre allowance. */
export class AllowanceIkAbatement extends AllowanceObject {
  /** In percent. */
  declare AbatementRate: number;
  StartApplicationDate?: Date | null;
  EndApplicationDate?: Date | null;

  canBeUsedForDate(date: Date | null | undefined): boolean {
    return Dates.isBetween(date, this.StartApplicationDate, this.EndApplicationDate);
  }
}
