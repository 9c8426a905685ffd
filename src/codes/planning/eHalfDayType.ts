/*
 * Turns three start times into the entries of a half-day choice list, each entry ending where the
 * next one starts.
 */
import { getHourText } from "../../foundation/dates/DateHelper.js";

export enum eHalfDayType {
  Morning = 0,
  Afternoon = 1,
  Evening = 2,
}

/** One entry of the choice list of half-days. */
export class HalfDayTypeItem {
  /**
   * The number as text: the morning gives "0", which is truthy although `Value` 0 is not.
   */
  readonly Id: string;
  readonly hours: string;

  constructor(
    readonly Value: eHalfDayType,
    readonly tagDataText: string,
    start: Date,
    end: Date,
  ) {
    this.Id = String(Value);
    // Only the hour texts are kept; the dates themselves are not stored.
    this.hours = `${getHourText(start)} à ${getHourText(end)}`;
  }
}

export const HalfDayHelper = {
  /** The evening runs until the morning's start. */
  HalfDayTypeItemDataSource: (morning: Date, afternoon: Date, evening: Date): HalfDayTypeItem[] => [
    new HalfDayTypeItem(eHalfDayType.Morning, "Matin", morning, afternoon),
    new HalfDayTypeItem(eHalfDayType.Afternoon, "Après-Midi", afternoon, evening),
    new HalfDayTypeItem(eHalfDayType.Evening, "Soir", evening, morning),
  ],
};
