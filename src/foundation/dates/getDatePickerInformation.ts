import * as Dates from "./Dates.js";
import { formatDate } from "./formatDate.js";

const toText = (date: Date | null | undefined) => (Dates.isNullOrEmpty(date) ? "" : formatDate(date, "dd/MM/yyyy"));

/** A period inside a message. Either end may be open; with both open there is nothing to say. */
export function getDatePickerInformation(startDate: Date | null | undefined, endDate: Date | null | undefined): string {
  const start = toText(startDate);
  const end = toText(endDate);
  if (start) return end ? `du ${start} au ${end}` : `à partir du ${start}`;
  return end && `jusqu'au ${end}`;
}
