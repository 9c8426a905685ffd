import { clientJsonDateToDate } from "../../../foundation/dates/serverDates.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";

/** A date in a view's data, and a text in the host's answer. */
export type NativeDate = Date | string | null | undefined;

/** The host answers in local time, whatever follows the seconds. */
export function convertDateFromNative(value: NativeDate): Date | null {
  if (value instanceof Date) return value;
  const text = String(value ?? "");
  if (!text.trim()) return null;
  const date = clientJsonDateToDate(text) ?? clientJsonDateToDate(text.slice(0, "yyyy-MM-ddTHH:mm:ss".length));
  if (date) return date;
  throw new ArgumentException(
    `La date est attendu au format « yyyy-MM-ddTHH:mm:ss », la valeur « ${text} » n'est pas compatible`,
  );
}
