import * as Dates from "../../../foundation/dates/Dates.js";

/** The rounds of a nurse's day. */
export enum OverInvoicingDayPart {
  Morning,
  Afternoon,
  Evening,
}

/** In minutes from midnight. An end belongs to the next part. */
const OverInvoicingDayPartEndHour = { EndMorning: 11 * 60 + 30, EndAfternoon: 17 * 60 };

export const OverInvoicingDayPartHelper = {
  getDayPart(date: Date): OverInvoicingDayPart {
    const minutes = Dates.getMinutesOfTheDay(date);
    if (minutes < OverInvoicingDayPartEndHour.EndMorning) return OverInvoicingDayPart.Morning;
    return minutes < OverInvoicingDayPartEndHour.EndAfternoon
      ? OverInvoicingDayPart.Afternoon
      : OverInvoicingDayPart.Evening;
  },
};
