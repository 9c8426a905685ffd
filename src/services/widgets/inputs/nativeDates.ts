import { formatDate } from "../../../foundation/dates/formatDate.js";
import type { HtmlElement, PageEvent } from "../../../platform/elements.js";
import { parseDate } from "./parseDate.js";

const format = "yyyy-MM-dd";

/** The browser takes the year "24" for that of 0024, and a slip of the finger gives a year its fifth digit. */
export const readNativeDate = (text: string): Date | null => parseDate(text, [format]);

const toText = (date: Date): string => formatDate(date, format).padStart(format.length, "0");

/** While a date is typed the field holds others, such as that of the year 0002, or none. Written anew, it would be emptied. */
export function showNativeDate(field: HtmlElement, date: Date | null | undefined): void {
  if (date ? readNativeDate(field.value)?.getTime() === date.getTime() : !field.value) return;
  field.value = date ? toText(date) : "";
}

/** Fields whose day the arrow keys have chosen in the browser's calendar, which tells of it only after the next click. */
const untoldDates = new WeakSet<HtmlElement>();

const noteEntry = ({ target }: PageEvent) => untoldDates.add(target);
const noteChange = ({ target }: PageEvent) => untoldDates.delete(target);

/** Once it is left, the field shows the year that its two digits stand for. The click that leaves it may save the page. */
function leaveDate({ target: field }: PageEvent): void {
  const date = readNativeDate(field.value);
  if (date) field.value = toText(date);
  if (untoldDates.delete(field)) field.onchange?.();
}

/** Has the binding of a date field hear of each date in time. */
export function watchNativeDate(field: HtmlElement): void {
  field.addEventListener("input", noteEntry);
  // Before the binding keeps the date, which may move the focus.
  field.addEventListener("change", noteChange, { capture: true });
  field.addEventListener("blur", leaveDate);
}
