import { convertStringRepresentationToDate } from "../../../foundation/dates/convertStringRepresentationToDate.js";
import { comboBoxDefaultEmptyValueText } from "../../../foundation/objects/Values.js";
import type { HtmlElement } from "../../../platform/elements.js";
import { globals } from "../../../shared.js";
import { getWidget } from "../getWidget.js";
import { DatePicker, type DatePickerOptions, dateFormats } from "./DatePicker.js";
import { DropDownList } from "./DropDownList.js";
import { selectText } from "./selectText.js";
import { TimePicker } from "./TimePicker.js";

export { buildMaskedTextBoxes } from "./maskedText.js";
export { getPhoneMask, phoneNumberInternational } from "./phoneInput.js";
export { convertStringRepresentationToDate };

/** Lets a time be keyed in as "930". A text of no such form empties the picker, or is reported where a day depends on it. */
export function addTimePickerFormatter(input: HtmlElement): void {
  const convert = () => {
    const picker = getWidget(input, TimePicker);
    if (!picker) return;
    const time = picker.onItsDay(convertStringRepresentationToDate(input.value));
    // The picker itself isn't emptied: it has the day of the hour that is typed next.
    if (time) picker.value = time;
    else if (!picker.dayBeside) input.value = "";
    picker.raiseChange();
  };
  // Before the picker tidies its text, and before anyone else hears that the field is left.
  input.addEventListener("blur", convert, { capture: true });
  input.addEventListener("focus", () => selectText(input));
  // The browser selects the hours or the minutes alone, and what is typed in their place would be no time.
  input.addEventListener("dblclick", () => input.select?.());
}

export function buildTimePicker(input: HtmlElement): TimePicker {
  const picker = new TimePicker(input);
  addTimePickerFormatter(input);
  return picker;
}

/** The picker is then `getWidget(input, DatePicker)`. */
export function datePicker(input: HtmlElement, options?: DatePickerOptions | null): HtmlElement {
  const settings = options ?? {};
  if (!settings.withTime) settings.parseFormats ??= [...dateFormats];
  new DatePicker(input, settings);
  return input;
}

/** A list of the server's allowance codes after the empty choice, which is all that a failure leaves. */
export function allowanceCodeCmb(
  input: HtmlElement,
  url?: string | null,
  params?: object | null,
): DropDownList<string> {
  const toChoices = (codes: readonly string[]) =>
    [comboBoxDefaultEmptyValueText(), ...codes].map((text) => ({ value: text, text }));
  const list = new DropDownList(input, toChoices([]));
  const request = { url: url ?? "AllowanceSpeciality/GetAllowanceCodes", params: params ?? null };
  globals.KelmTools.Ajax.getItemResult(request, (result) => {
    if (!result.isSuccess()) result.showError();
    else if (Array.isArray(result.Data)) list.setItems(toChoices(result.Data));
  });
  return list;
}

/** An account's number holds capitals and digits only. The rule applies to the inputs that are named after it. */
export function getAccountRule(input: HtmlElement, ruleName: string): boolean {
  input.value = input.value.toUpperCase();
  return !input.getAttribute("name")?.startsWith(ruleName) || /^[A-Z0-9]*$/.test(input.value);
}

export const overrideOptions = <Options extends object, Overrides extends object>(
  options: Options | null | undefined,
  overrides: Overrides | null | undefined,
): Partial<Options & Overrides> => Object.assign({}, options, overrides);
