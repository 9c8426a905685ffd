import { globals } from "../../shared.js";
import { datePart, setNewTime } from "../dates/arithmetic.js";

export { daysInMonth, emptyDate } from "../dates/arithmetic.js";

/** The bounds from which a search for the latest or the earliest date starts. */
export const minDate = new Date(1901, 0, 1);
export const maxDate = new Date(9999, 11, 31);

export const defaultDateFormat = "dd/MM/yyyy";
export const defaultDateTimeFormat = "dd/MM/yyyy HH:mm:ss";
export const defaultShortDateFormatWithoutYear = "dd/MM";
export const defaultShortDateFormat = "dd/MM/yy";
export const defaultFullDateFormat = "ddd dd MMM";
export const defaultHourFormat = "HH:mm";

/** The largest number of the server's short columns. As a number of appointments it means no limit. */
export const sortMax = 32767;

/** The engine's today, which the host may have fixed, at midnight. */
export const dateNow = (): Date => datePart(globals.KelmConfig.dateNow);

/** The engine's today with the device's time of day. */
export function dateTimeNow(): Date {
  const now = dateNow();
  setNewTime(now, new Date());
  return now;
}

/** The time of appointments that are made from the invoices of a portable reader, which knows only their days. */
export const defaultFseTlaRdvTime = (): Date => new Date(1899, 11, 31, 22);

export const comboBoxDefaultEmptyValueText = (): string => "Sélectionner une valeur";

/** The example shown in an empty field. */
export const getStringPlaceHolder = (example: string | null | undefined): string => (example ? `Ex : ${example}` : "");
