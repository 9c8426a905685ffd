/*
 * Holds the bounds of one rights period and ranks it against a date, so that a mutual can pick the
 * period to show.
 */
import { eVitaleMutualRightLevels } from "../../../codes/cards/eVitaleMutualRightLevels.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { VitaleRightsPeriod } from "../rights/VitaleRightsPeriod.js";

/** A period of a mutual's rights. */
export abstract class VitaleMutualRight extends VitaleRightsPeriod {
  VitaleMutualId = "";
  RightsBegin: Date | null = emptyDate();
  RightsEnd: Date | null = emptyDate();

  getLevelForDate(date: Date): eVitaleMutualRightLevels {
    const { Between, After, Before } = eVitaleMutualRightLevels;
    if (Dates.isBetween(date, this.RightsBegin, this.RightsEnd)) return Between;
    // The level places the period, not the date: on 15 June 2024, a period starting in 2025 is
    // After.
    return this.toRightsPeriod().isBeforePeriod(date) ? After : Before;
  }
}
