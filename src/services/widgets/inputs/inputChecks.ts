import * as Dates from "../../../foundation/dates/Dates.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { type HtmlElement, queryAll, type Searchable } from "../../../platform/elements.js";
import { getWidget } from "../getWidget.js";
import { DatePicker } from "./DatePicker.js";
import { TimePicker } from "./TimePicker.js";

/** The user can't correct what another answer has hidden. A closed tab or panel can be opened. */
const isAskedFor = (input: HtmlElement) => !input.closest("[data-bind*=visible][hidden], [data-by-answer][hidden]");

/** For a part of a form that isn't bound to the answer on which it depends. */
export function showByAnswer(part: HtmlElement, isShown: boolean): void {
  part.setAttribute("data-by-answer", "");
  part.hidden = !isShown;
}

/** Checks the dates, then the times, in the forms of a page. It tells of the first wrong one and doesn't wait. */
export function verifyUi(page: Searchable): boolean {
  const inputs = queryAll("form input", page).filter(isAskedFor);
  return (
    verifyRangeDateAndDateTimePicker(inputs, true) &&
    verifyRangeDateAndDateTimePicker(inputs, false) &&
    inputs.every(verifyTime)
  );
}

/** Heeds the date pickers among the inputs, or else those with a time of day. */
export function verifyRangeDateAndDateTimePicker(inputs: Iterable<HtmlElement>, isDatepicker: boolean): boolean {
  const pickers = [...inputs].flatMap((input) => getWidget(input, DatePicker) ?? []);
  return pickers.filter(({ withTime }) => withTime !== isDatepicker).every(verifyDate);
}

function verifyDate(picker: DatePicker): boolean {
  const input = picker.element;
  if (picker.hasInvalidText()) {
    const message = `La date <strong>${escapeText(input.value)}</strong> n'existe pas${describeBounds(picker)}.`;
    return refuse(input, message, "Date invalide");
  }
  if (picker.value || input.dataset.isrequired !== "true") return true;
  return refuse(input, "Le champ date ne peut pas être vide.\n\nVeuillez corriger.", "Date invalide");
}

function describeBounds({ min, max }: DatePicker): string {
  const first = Dates.isPickerMinDate(min) ? "" : Dates.getDefaultDateText(min);
  const last = Dates.isPickerMaxDate(max) ? "" : Dates.getDefaultDateText(max);
  if (first && last) return ` ou n'est pas comprise entre le ${first} et le ${last}`;
  if (last) return ` ou est postérieure au ${last}`;
  return first && ` ou est antérieure au ${first}`;
}

function verifyTime(input: HtmlElement): boolean {
  if (!getWidget(input, TimePicker)?.hasInvalidText()) return true;
  return refuse(input, `L'heure « ${escapeText(input.value)} » n'existe pas.\n\nVeuillez corriger.`, "Heure invalide");
}

function refuse(input: HtmlElement, message: string, title: string): false {
  showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.None, () => input.focus());
  return false;
}
