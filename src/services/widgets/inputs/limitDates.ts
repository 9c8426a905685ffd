import * as Dates from "../../../foundation/dates/Dates.js";

export interface DateBounds {
  min?: Date | null;
  max?: Date | null;
}

/** An open end leaves the picker's own bound. */
export function limitDates(picker: DateBounds, { min, max }: DateBounds): void {
  if (!Dates.isNullOrEmpty(min)) picker.min = min;
  if (!Dates.isNullOrEmpty(max)) picker.max = max;
}
